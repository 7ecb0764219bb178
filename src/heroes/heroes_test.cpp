#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "db/DB.h"
#include "engine/Button.h"
#include "engine/RichText.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "heroes/LevelPlan.h"
#include "heroes/UIRoleController.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"
#include "uikit/InfoPanels.h"

#include <gtest/gtest.h>

#include <random>

using localworld::Hero;
using ServerPlayer = localworld::Player;  // the client knows him as `Player`

namespace {

constexpr int kHero = 7;            // a veteran's first fighter
constexpr double kCelebration = 8;  // seconds after which a tap ends one
constexpr Vec2 kAnywhere{480, 320};

Hero beginner(int level = 1, int exp = 0) {
    Hero hero;
    hero.id = kHero;
    hero.level = level;
    hero.exp = exp;
    return hero;
}

/// A veteran who opens the hero screen by tapping on the menu.
class HeroesTest : public testing::Test {
protected:
    void enter(
        int level, const std::function<void(ServerPlayer&)>& change = [](ServerPlayer&) {}) {
        player_ = &play_.enterAs([&](ServerPlayer& player) {
            localworld::makeVeteran(player, level);
            change(player);
        });
        hand::wait(0.5);
        openScreen();
    }
    static void openScreen() {
        hand::tap("ImageView_Menu");
        hand::wait(0.5);
        hand::tap(MenuM::eMenu_Role);
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("SV_HeroList/ListTitle"); }));
        hand::wait(1);
    }
    static void openHero(int id) {
        const std::string cell = "SV_HeroList/Hero" + std::to_string(id);
        for (int tries = 0; tries < 20 && !hand::shows(cell); ++tries) {
            hand::drag({400, 100}, {400, 400}, 0.5);
            hand::wait(1);
        }
        hand::tap(cell);
        hand::wait(0.5);
    }

    /// Goes from the slot to the smithy, where the piece gets as strong as it can, and comes back.
    static void strengthen(int slot) {
        hand::tap(fmt::format("EquipSlot{}", slot));
        hand::wait(0.5);
        hand::tap("uiEquipInfoPanel/Btn_Go");
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("BtnIntensify"); }));
        while (hand::shows("BtnIntensify")) {
            hand::tap("BtnIntensify");
            ASSERT_TRUE(hand::waitFor([] { return touches::enabled() && !SceneM::isNetLayerOpen(); }));
        }
        hand::tap("TopBar/BackBtn");
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("uiEquipInfoPanel"); }));
        hand::tap("uiEquipInfoPanel/Btn_Close");
    }

    Hero& hero(int id = kHero) { return player_->heroes.at(id); }

    /// Everything that the page says in numbers is what the server knows.
    void expectServersNumbers(int id = kHero) {
        hand::wait(2.5);  // until the power has been counted
        const localworld::Strength strength = strengthOf(*player_, hero(id));
        EXPECT_EQ(hand::read("Power"), std::to_string(strength.power()));
        EXPECT_EQ(PlayerM::getCurPower(), localworld::powerOf(*player_));
        EXPECT_EQ(hand::read("CoinText"), PlayerM::getNumDsc((*player_)["Coin"].number()));
        EXPECT_EQ(hand::read("Label_Level"), fmt::format("LV{}", hero(id).level));
        EXPECT_EQ(hand::read("Label_LBValueLevel"),
                  fmt::format("{}/{}", hero(id).exp, HeroM::getHeroNextLvExp(hero(id).level)));
        EXPECT_EQ(hand::read("Label_LBValueStar"), fmt::format("{}/{}", localworld::countOf(player_->souls, id),
                                                               HeroM::getHeroNextStarSoul(id, hero(id).star)));
        for (int attribute = AttribM::HP; attribute <= AttribM::Speed; ++attribute) {
            const std::string row = hand::read("Attribute" + std::to_string(attribute));
            const int bonus = strength.total()[attribute] - strength.own[attribute];
            EXPECT_TRUE(row.ends_with(fmt::format("：{} +{}", strength.own[attribute], bonus))) << id << " " << row;
        }
    }

    Playground play_;
    ServerPlayer* player_ = nullptr;
};

}  // namespace

TEST_F(HeroesTest, ALostConnectionLeavesNoOldHeroesOnTheScreen) {
    enter(30);
    openHero(kHero);
    hand::tap("Btn_Skill");
    const int level = ++player_->heroes.at(kHero).level;
    play_.servers.first.cutAll();
    EXPECT_TRUE(hand::waitFor([level] { return DMRole::chosen().level == level; }));
    EXPECT_EQ(DMRole::chosen().id, kHero);
    EXPECT_TRUE(hand::shows("SV_SkillBar")) << "the page stays as the player left it";
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("Skill1/Btn_SkillUp"); })) << "he has forgotten his skills";
}

TEST_F(HeroesTest, AHeroGrowsByTapsAloneAndThePageShowsTheServersNumbers) {
    const int gem = 30001;
    enter(30, [&](ServerPlayer& player) {
        player.heroes.at(kHero) = beginner();
        player.souls[kHero] = 70;  // 20 for the second star, 40 for the third
        for (int slot = 1; slot <= 6; ++slot) player.bag[gearFor(player.heroes.at(kHero), slot)] = slot == 1 ? 2 : 1;
    });
    openHero(kHero);
    expectServersNumbers();

    hand::tap("Btn_AddLevel");
    const auto& confirm = dynamic_cast<const Button&>(*hand::see("Btn_UpConfirm"));
    EXPECT_FALSE(confirm.bright()) << "no potion is chosen yet";
    for (const auto& [potion, count] : {std::pair{3, 4}, {2, 1}, {1, 1}})
        for (int i = 0; i < count; ++i) hand::tap(fmt::format("Potion{}/Btn_Add", potion));
    EXPECT_EQ(hand::read("Label_UpLevel"), "LV20");
    EXPECT_TRUE(confirm.bright());
    hand::tap("Btn_UpConfirm");
    hand::wait(1);
    hand::tap("Btn_UpCanel");
    EXPECT_EQ(hero().level, 20);
    expectServersNumbers();

    for (const int star : {2, 3}) {
        hand::tap("Btn_AddStar");
        hand::wait(kCelebration);
        hand::tap(kAnywhere);
        hand::wait(1);
        EXPECT_EQ(hero().star, star);
        expectServersNumbers();
    }

    for (int slot = 1; slot <= 6; ++slot) {
        hand::tap(fmt::format("EquipSlot{}", slot));
        hand::wait(0.5);
        hand::tap("uiEquipInfoPanel/Btn_Go");
        hand::wait(1);
    }
    EXPECT_EQ(hero().gear.size(), 6u);
    EXPECT_EQ(DMRole::getEquipNumFormData(gearFor(hero(), 1)), 1);
    expectServersNumbers();

    hero().gear.at(1).gems[1] = gem;
    const int gems = localworld::countOf(player_->bag, gem);
    for (int slot = 1; slot <= 6; ++slot) strengthen(slot);
    expectServersNumbers();

    hand::tap("Btn_Advance");
    hand::wait(kCelebration);
    hand::tap(kAnywhere);
    hand::wait(2);
    hand::tap("Btn_Attr");
    EXPECT_EQ(hero().color, 2);
    EXPECT_TRUE(hero().gear.empty());
    EXPECT_EQ(localworld::countOf(player_->bag, gem), gems + 1);
    expectServersNumbers();

    hand::tap("Btn_AddLevel");
    const auto& attack = dynamic_cast<const RichText&>(*hand::see("SV_Attr")->children().front());
    EXPECT_TRUE(attack.plainText().ends_with(fmt::format("：{} +0", strengthOf(*player_, hero()).own[AttribM::Attack])))
        << attack.plainText();
}

TEST_F(HeroesTest, EveryHerosNumbersAreTheServers) {
    enter(40);
    openHero(kHero);
    while (DMRole::chosenPlace() > 1) hand::tap("Btn_Last");
    for (int place = 1; place <= 8; ++place) {
        expectServersNumbers(DMRole::chosen().id);
        hand::tap("Btn_Next");
    }
}

TEST_F(HeroesTest, ASkillCostsPointsAndCoinsAtOnce) {
    enter(30);
    openHero(kHero);
    hand::tap("Btn_Skill");
    const int before = PlayerM::getCoin();
    const int skill = HeroM::getHeroSkillList(kHero).back();
    const int level = hero().skills.at(skill);
    hand::tap("Skill3/Btn_SkillUp");
    hand::wait(0.5);
    EXPECT_LT(PlayerM::getCoin(), before);
    EXPECT_EQ(hand::read("Label_SkillPValue"), (*player_)["SkillP"].text());
    EXPECT_EQ(hero().skills.at(skill), level + 1);
    EXPECT_EQ(hand::read("Skill3/Level"), fmt::format("LV: {}", level + 1));
    hand::tap("Btn_Attr");
    expectServersNumbers();
}

TEST_F(HeroesTest, BelowTheirLevelThereAreNoSkills) {
    enter(10);
    openHero(kHero);
    EXPECT_FALSE(hand::shows("Btn_Skill"));
    EXPECT_TRUE(SceneM::isOpen<UIRoleController>());
}

TEST_F(HeroesTest, ARecruitJoinsTheListWhileHeIsStillCelebrated) {
    enter(30);
    const DMRole::WaitingHero called = DMRole::waiting().front();
    const std::size_t own = DMRole::heroes().size();
    ASSERT_TRUE(called.bFull);
    openHero(called.id);
    hand::wait(3);
    EXPECT_EQ(DMRole::heroes().size(), own);
    hand::wait(1);
    EXPECT_EQ(DMRole::heroes().back().id, called.id);
    hand::wait(1);
    hand::tap(kAnywhere);
    hand::wait(0.5);
    EXPECT_EQ(player_->heroes.count(called.id), 1u);
    // All others still answer to their cells.
    openHero(called.id);
    EXPECT_EQ(DMRole::chosen().id, called.id);
    expectServersNumbers(called.id);
}

TEST_F(HeroesTest, WithANewStarThePowerIsThatOfTheList) {
    enter(30, [](ServerPlayer& player) { player.souls[kHero] = 1000; });
    const Value old = localworld::heroRecord(*player_, hero());
    const int power = old["Power"].integer() + 500;
    play_.world.answers[msgid_P_ASESTAR_REQ] = {
        {"HeroInfo", old}, {"HNum", 1}, {"HPower", Value::list({{{"KindID", kHero}, {"HPower", power}}})}};
    openHero(kHero);
    hand::tap("Btn_AddStar");
    hand::wait(kCelebration);
    hand::tap(kAnywhere);
    hand::wait(1);
    EXPECT_EQ(hand::read("Power"), std::to_string(power));
}

TEST_F(HeroesTest, TheListAlsoOffersAPieceThatWasJustComposed) {
    enter(40, [](ServerPlayer& player) {
        Hero& hero = player.heroes.at(kHero);
        hero.gear.erase(1);
        const Value& recipe = DB::getTable("equipcompprop").find("ID", gearFor(hero, 1));
        player.bag.erase(recipe["ID"].integer());
        player.bag[recipe["Chip1ID"].integer()] = recipe["Chip1Num"].integer();
    });
    const auto sign = [] { return dynamic_cast<const Sprite&>(*hand::see("Hero7/Gear1")).pictureName(); };
    EXPECT_EQ(sign(), res::common("comm_add2"));
    openHero(kHero);
    hand::tap("EquipSlot1");
    hand::wait(0.5);
    hand::tap("uiEquipInfoPanel/Btn_Go");
    hand::wait(2);
    EXPECT_EQ(sign(), res::common("comm_add"));
    hand::tap("uiEquipInfoPanel/Btn_Go");
    hand::wait(1);
    EXPECT_TRUE(hero().gear.contains(1));
}

TEST_F(HeroesTest, NoGuideOffersWhatThePlayerHasJustDone) {
    enter(30, [](ServerPlayer& player) {
        player.heroes.at(kHero) = beginner(20);
        player.bag[gearFor(player.heroes.at(kHero), 1)] = 1;
    });
    const std::pair<int, std::function<void()>> cases[] = {
        {TriggerGuideM::tgCallHero2, [] { openHero(DMRole::waiting().front().id); }},
        {TriggerGuideM::tgWearEquip, [] {
             hand::wait(kCelebration);
             hand::tap(kAnywhere);
             openHero(kHero);
             hand::tap("EquipSlot1");
             hand::wait(0.5);
             hand::tap("uiEquipInfoPanel/Btn_Go");
         }}};
    for (const auto& [guide, deed] : cases) {
        SCOPED_TRACE(guide);
        for (const int type : {0, 1}) {  // the task is open, and then done
            const Value task{{"TLineID", 101}, {"TIdx", 1}, {"TType", type}, {"Step", guide}};
            player_->tell(msgid_P_TASK_GUIDE_NTF, {{"ErrCode", 0}, {"TaskInfo", Value::list({task})}});
        }
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
        hand::wait(0.1);
        ASSERT_EQ(TaskM::judgeStepGudieStep(), guide);
        deed();
        hand::wait(1);
        EXPECT_EQ(TaskM::judgeStepGudieStep(), 0);
    }
}

TEST_F(HeroesTest, ARecruitStrengthensTheHeroWhomThePlayerLookedAtBefore) {
    enter(40);
    int partner = 0, recruit = 0;
    for (const DMRole::OwnHero& own : DMRole::heroes())
        for (const int number : {1, 2, 3}) {
            const int other = DMRole::getHeroHistoryID(own.id, number).FettersKindID;
            const DMRole::WaitingHero* waiting = DMRole::getWaitingHero(other);
            if (waiting && waiting->bFull) partner = own.id, recruit = other;
        }
    ASSERT_NE(partner, 0);
    openHero(partner);
    hand::tap("Btn_Back");
    openHero(recruit);
    hand::wait(5);
    hand::tap(kAnywhere);
    hand::wait(0.5);
    openHero(partner);
    expectServersNumbers(partner);
}

TEST_F(HeroesTest, TheWayBackLeadsToTheSameHeroAndTheWindowFromWhichThePlayerLeft) {
    constexpr int kStronger = 2;  // whose gear the smithy can strengthen
    enum { Worn = 2, Lacking, Owned };
    enter(30, [&](ServerPlayer& player) {
        Hero& hero = player.heroes.at(kStronger);
        player.bag[hero.gear.at(Owned).id] = 1;
        player.bag.erase(hero.gear.at(Lacking).id);
        for (const int slot : {Lacking, Owned}) hero.gear.erase(slot);
    });
    std::string where;
    Value asked;
    for (const char* menu : {MenuM::eMenu_Smi, MenuM::eMenu_DHero, MenuM::eMenu_Battle})
        MenuM::setOpener(menu, [&, menu](const Value& params) {
            where = menu;
            asked = params;
            return true;
        });
    openHero(kStronger);
    hand::tap("Btn_Skill");
    struct Case {
        int slot;
        const char* button;
        const char* leadsTo;  // nothing while the player stays, who then goes to a stronghold
        bool opensAgain;
    };
    for (const auto& [slot, button, leadsTo, opensAgain] : {Case{Worn, "Btn_Close", nullptr, false},
                                                            {Worn, "Btn_Go", MenuM::eMenu_Smi, true},
                                                            {Lacking, "Btn_Go", MenuM::eMenu_DHero, true},
                                                            {Owned, "Btn_Go", nullptr, false}}) {
        SCOPED_TRACE(fmt::format("slot {} {}", slot, button));
        hand::tap(fmt::format("EquipSlot{}", slot));
        hand::wait(0.5);
        hand::tap(fmt::format("uiEquipInfoPanel/{}", button));
        hand::wait(0.5);
        if (!leadsTo) NotificationCenter::postEvent(OnJumpToInstance{1, ""});
        EXPECT_EQ(where, leadsTo ? leadsTo : MenuM::eMenu_Battle);
        if (where == MenuM::eMenu_Smi) {
            EXPECT_EQ(asked["heroID"].integer(), kStronger);
            EXPECT_EQ(asked["equipIdx"].integer(), hero(kStronger).gear.at(slot).id);
        }
        EXPECT_FALSE(SceneM::isOpen<UIRoleController>());

        const auto before = GameM::popScene(where);
        ASSERT_TRUE(before);
        MenuM::clickMenu(before->key, before->value);
        hand::wait(0.5);
        EXPECT_EQ(DMRole::chosen().id, kStronger);
        EXPECT_TRUE(hand::shows("Panel_SkillBar"));
        EXPECT_EQ(hand::shows("uiEquipInfoPanel"), opensAgain);
        if (opensAgain) hand::tap("uiEquipInfoPanel/Btn_Close");
        hand::tap("Btn_Skill");
    }
    EXPECT_TRUE(hero(kStronger).gear.contains(Owned));
    for (const char* menu : {MenuM::eMenu_Smi, MenuM::eMenu_DHero, MenuM::eMenu_Battle})
        MenuM::setOpener(menu, [](const Value&) { return false; });
}

TEST_F(HeroesTest, ARefusedPlanOfPotionsStays) {
    enter(30, [](ServerPlayer& player) { player.heroes.at(kHero) = beginner(); });
    openHero(kHero);
    hand::tap("Btn_AddLevel");
    hand::tap("Potion1/Btn_Add");
    const int owned = std::exchange(player_->bag[20001], 0);
    hand::tap("Btn_UpConfirm");
    hand::wait(1);
    EXPECT_EQ(hero().exp, 0);
    EXPECT_TRUE(hand::read("Potion1/Count").starts_with("1/"));
    player_->bag[20001] = owned;
    ASSERT_TRUE(play_.loseAnswerTo([] {}));
    EXPECT_TRUE(hand::read("Potion1/Count").starts_with("1/")) << "no answer got lost";
}

TEST_F(HeroesTest, ChosenPotionsStayWhenTheHeroesAreAskedForAnew) {
    enter(30, [](ServerPlayer& player) { player.heroes.at(kHero) = beginner(); });
    openHero(kHero);
    hand::tap("Btn_AddLevel");
    hand::tap("Potion1/Btn_Add");
    ASSERT_TRUE(play_.loseAnswerTo("Btn_UpConfirm"));
    hand::tap("Potion1/Btn_Add");
    hand::tap("Potion1/Btn_Add");
    const std::string count = hand::read("Potion1/Count"), level = hand::read("Label_UpLevel");
    ASSERT_TRUE(play_.loseAnswerTo([] {}));  // after which the screen asks anew
    EXPECT_TRUE(hand::shows("Panel_UpExp"));
    EXPECT_EQ(hand::read("Potion1/Count"), count);
    EXPECT_EQ(hand::read("Label_UpLevel"), level);
}

TEST_F(HeroesTest, ATapOnABondsStoryOrBesideItOnlyClosesIt) {
    enter(40);
    openHero(kHero);
    const int stars = hero().star;
    for (const char* place : {"Panle_fetter_right", "Stage", "Btn_AddStar", "EquipSlot4", "fetter_hero_1"}) {
        hand::tap("Btn_History");
        hand::tap("fetter_hero_1");
        hand::wait(0.6);
        ASSERT_TRUE(hand::shows("Panle_fetter_right"));
        hand::tap(place);
        hand::wait(0.6);
        EXPECT_FALSE(hand::shows("Panle_fetter_right")) << place;
        EXPECT_FALSE(hand::see("uiEquipInfoPanel"));
    }
    EXPECT_EQ(hero().star, stars);
}

TEST_F(HeroesTest, ABondsStoryStaysUntilThePlayerGoesOn) {
    enter(40);
    openHero(kHero);
    hand::tap("Btn_History");
    hand::tap("fetter_hero_1");
    hand::wait(0.6);
    const std::string story = hand::read("Label_des");
    NetController::askAgain();
    hand::wait(1);
    EXPECT_TRUE(hand::shows("Panle_fetter_right"));
    EXPECT_EQ(hand::read("Label_des"), story);
    hand::tap("Btn_Back");
    hand::wait(0.5);
    openHero(kHero);
    EXPECT_FALSE(hand::shows("Panle_fetter_right"));
}

TEST_F(HeroesTest, TheEdgeOfAHerosBackArrowLeadsToTheListAsWell) {
    enter(30);
    for (const Vec2 edge : {Vec2{69, 610}, Vec2{30, 577}}) {
        openHero(kHero);
        hand::tap(edge);
        hand::wait(0.5);
        EXPECT_TRUE(hand::shows("Panel_One"));
    }
}

TEST_F(HeroesTest, HoldingAPotionsButtonRepeatsUntilNoneIsLeft) {
    enter(30, [](ServerPlayer& player) {
        player.heroes.at(kHero) = beginner();
        player.bag[20001] = 2;
    });
    openHero(kHero);
    hand::tap("Btn_AddLevel");
    hand::hold("Potion1/Btn_Add", 0.3);
    EXPECT_EQ(hand::read("Potion1/Count"), "2/2");
    hand::hold("Potion1/Btn_Add", 0.1);
    EXPECT_TRUE(hand::reads(getTips("drug_unenough")));
    hand::tap("Potion1/Btn_Sub");
    EXPECT_EQ(hand::read("Potion1/Count"), "1/2");
}

namespace {

/// Plans need only the tables.
struct PlanTest : testing::Test {
    Playground play;

    static LevelPlan::Potion potion(int id, int count) {
        return {.id = id, .value = ItemM::getDB(id)["Value"].integer(), .nNum = count};
    }
};

}  // namespace

TEST_F(PlanTest, AHeroStopsAtTheEndOfHisTeamsLevel) {
    LevelPlan::Potion small = potion(20001, 100), large = potion(20003, 10);

    LevelPlan fromTheStart(1, 0, 10);
    fromTheStart.add(small);
    EXPECT_EQ(fromTheStart.nLevel, 2);
    EXPECT_EQ(fromTheStart.nExp, 23);
    EXPECT_TRUE(fromTheStart.takeBack(small));
    EXPECT_EQ(fromTheStart.nLevel, 1);
    EXPECT_EQ(fromTheStart.nExp, 0);

    LevelPlan nearlyFull(10, HeroM::getHeroNextLvExp(10) - 10, 10);
    EXPECT_TRUE(nearlyFull.add(small).levelFull);
    EXPECT_TRUE(nearlyFull.addAll(small).levelFull);
    EXPECT_EQ(nearlyFull.nAddExp, 0);

    LevelPlan below(9, 0, 10);
    EXPECT_FALSE(below.add(large));
    EXPECT_GT(below.nLevel, 10);
    EXPECT_TRUE(below.add(small).levelFull);

    LevelPlan::Potion seven = potion(20001, 7);
    LevelPlan roomForThree(10, HeroM::getHeroNextLvExp(10) - 180, 10);
    EXPECT_EQ(HeroM::getHeroMaxLvNeedExp(10, 11) - roomForThree.nExp, 180);
    EXPECT_FALSE(roomForThree.addAll(seven));
    EXPECT_EQ(seven.nUseNum, 3);
}

TEST_F(PlanTest, TheServerAllowsWhatThePlayerCouldChoose) {
    std::mt19937 dice(5);
    const auto roll = [&dice](int most) { return static_cast<int>(dice() % static_cast<unsigned>(most)); };
    localworld::World& world = play.world;
    for (int round = 0; round < 400; ++round) {
        const int team = 1 + roll(60), level = 1 + roll(team);
        const int exp = roll(std::max(1, HeroM::getHeroNextLvExp(level)));
        std::array potions{potion(20001, 100), potion(20002, 100), potion(20003, 100)};
        LevelPlan plan(level, exp, team);
        for (int taps = roll(60); taps > 0; --taps) {
            LevelPlan::Potion& one = potions[static_cast<std::size_t>(roll(3))];
            roll(4) == 0 ? void(plan.takeBack(one)) : roll(20) == 0 ? void(plan.addAll(one)) : void(plan.add(one));
        }
        if (plan.nAddExp == 0) continue;

        ServerPlayer player(1, 1);
        player.set("Level", team);
        player.heroes[kHero] = beginner(level, exp);
        Value chosen = Value::list();
        for (const LevelPlan::Potion& one : potions) {
            player.bag[one.id] = 100;
            if (one.nUseNum > 0) chosen.push({{"ID", one.id}, {"Num", one.nUseNum}});
        }
        const Value wish{{"KindID", kHero}, {"GdsLst", chosen}};
        const Value reply = localworld::findHandler(msgid_P_USEEXP_REQ)({msgid_P_USEEXP_REQ, wish, world}, player);
        ASSERT_EQ(reply["ErrCode"].integer(), 0) << team << " " << level << " " << exp << " " << chosen.json();
        EXPECT_EQ(player.heroes[kHero].level, plan.nLevel);
        if (HeroM::getHeroNextLvExp(plan.nLevel) != 0) {
            EXPECT_EQ(player.heroes[kHero].exp, plan.nExp);
        }
    }
}
