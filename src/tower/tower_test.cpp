#include "db/DB.h"
#include "engine/Digits.h"
#include "formation/RuneRequests.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "heroes/DMRole.h"
#include "heroes/UIRoleController.h"
#include "localworld/Daily.h"
#include "localworld/Lineups.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "smithy/UISmithyController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "tower/TowerM.h"
#include "tower/UITowerController.h"

#include <gtest/gtest.h>

using localworld::Formation;

namespace {

class Tower : public ::testing::Test {
protected:
    void enter(int level, Playground::Entries entries = {}) {
        player = &play.enterAsVeteran(level, entries);
        play.servers.first.watch = [this](int requestId, const Value&) { ++asked[requestId]; };
    }
    static void open() {
        MenuM::clickMenu(MenuM::eMenu_Tower);
        settle();
    }
    static void settle() { EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back"; }
    static void tap(std::string_view name, double seconds = 0) {
        EXPECT_TRUE(hand::tap(name)) << name;
        settle();
        hand::wait(seconds);
    }
    static std::string number(std::string_view name) {
        const auto* digits = dynamic_cast<const Digits*>(hand::see(name));
        return digits ? digits->text() : "nothing";
    }

    /// Fights for the floor that stands on top, and comes back to the tower.
    static void fight(int floor) {
        tap(fmt::format("floor{}/Press", floor));
        fightOn();
    }
    /// As fight, from the board of the two teams.
    static void fightOn() {
        ASSERT_TRUE(hand::tap("Button_Fight"));
        ASSERT_TRUE(hand::waitFor([] { return hand::see("PassBtn") && hand::shows("PassBtn"); }, 20));
        hand::tap("PassBtn");
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("JumpBtn") || hand::shows("PlaybackBtn"); }, 30));
        if (hand::shows("JumpBtn")) hand::tap("JumpBtn");
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }));
        hand::wait(0.4);
        hand::tap("BackBtn");
        ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UITowerController>(); }, 30));
        settle();
    }
    static void openChest() {
        tap("ClosedBox");
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("Button_BoxOk"); }));
        hand::wait(0.5);
        tap("Button_BoxOk", 1);
    }

    /// Says where the tower and the server disagree, or nothing.
    std::string fault() const {
        const int floor = std::max((*player)["TowerFloor"].integer(), 1);
        if (TowerM::getCurFloor() != floor)
            return fmt::format("floor {} is shown, not {}", TowerM::getCurFloor(), floor);
        if (const int power = powerOf(*player, Formation::Tower); TowerM::getFightValue() != power)
            return fmt::format("power {} is shown, not {}", TowerM::getFightValue(), power);
        std::map<int, int> places;
        for (const TowerHeroEntry& hero : TowerM::getMFHeroList()) places[hero.fomtIdx] = hero.id;
        if (places != lineupOf(*player, Formation::Tower).heroes) return "the team is another one";
        return {};
    }

    Playground play{{}, "EN"};
    localworld::Player* player = nullptr;
    std::map<int, int> asked;
};

}  // namespace

TEST_F(Tower, IsClimbedToItsTopByTapsAlone) {
    constexpr int kFirst = 12, kTop = 15;
    enter(60, {{"TowerFloor", kFirst}, {"TowerChest", 10}});
    for (auto& [id, hero] : player->heroes) {
        hero.star = 5;
        for (auto& [slot, piece] : hero.gear)
            piece.level = DB::getTable("equipprop")[piece.id]["StrengthenCeiling"].integer();
    }
    open();
    for (int floor = kFirst; floor <= kTop && !HasFailure(); ++floor) {
        SCOPED_TRACE(floor);
        if (hand::see("ClosedBox")) openChest();
        EXPECT_EQ(number("Label_CurrentFloor"), std::to_string(floor));
        fight(floor);
        EXPECT_EQ(fault(), "");
        EXPECT_EQ(PlayerM::getCoin(), (*player)["Coin"].integer());
    }
    EXPECT_EQ(asked[msgid_P_OPBOXPROP_REQ], 1);
    tap("floor15/Press");
    EXPECT_TRUE(hand::reads(getTips("towermaxfloorgeted")));
    EXPECT_FALSE(hand::see("panelbefReward"));
    EXPECT_TRUE(hand::shows("Triumph"));
    tap("Button_ResetFloor");
    tap("SystemDlg/OkBtn");
    EXPECT_FALSE(hand::shows("Triumph"));
}

TEST_F(Tower, WhoFallsStaysOutUntilTheReset) {
    enter(40);
    for (auto& [id, hero] : player->heroes) hero = {.id = id, .skills = {}, .gear = {}};
    const std::map<int, int> team = lineupOf(*player, Formation::Normal).heroes;
    player->set("TowerFloor", 9);
    player->set("TowerChest", 7);
    open();
    fight(9);
    EXPECT_TRUE(TowerM::getMFHeroList().empty());
    EXPECT_EQ(fault(), "");
    tap("floor9/Press");
    EXPECT_FALSE(hand::shows("Panel_myHeroList/Hero"));
    tap("Button_Fight");
    EXPECT_TRUE(hand::reads(getTips("hero_is_not_empty")));
    EXPECT_EQ(asked[msgid_P_CLIMBTOWER_REQ], 1);
    tap("Button_return");

    tap("Button_ResetFloor");
    tap("SystemDlg/OkBtn", 4);
    EXPECT_EQ(lineupOf(*player, Formation::Tower).heroes, team);
    EXPECT_EQ(fault(), "");
    tap("floor1/Press");
    EXPECT_TRUE(hand::shows("Panel_myHeroList/Hero"));
    EXPECT_EQ(hand::read("Panel_enHeroList/Label_Lv"), "LV26") << "the guards of the first floor";
}

TEST_F(Tower, FallsOnceAndStandsAgainAtItsFirstFloor) {
    enter(30, {{"VipLevel", 12}});
    for (const int floor : {1, 4, 15}) {
        SCOPED_TRACE(floor);
        player->set("Daily", Value::object({}));
        player->set("TowerFloor", floor);
        player->set("TowerChest", 0);
        if (floor == 1) player->set("TowerFallen", {{"7", 1}});
        open();
        const int left = std::stoi(hand::read("Label_ResetNum"));
        tap("Button_ResetFloor");
        hand::tap("SystemDlg/OkBtn");
        hand::wait(0.3);
        const int asking = asked[msgid_P_OPRESETTOWER_REQ];
        tap("Button_ResetFloor");
        EXPECT_EQ(asked[msgid_P_OPRESETTOWER_REQ], asking) << "it falls already";
        hand::wait(4);
        EXPECT_EQ(hand::read("Label_ResetNum"), std::to_string(left - 1));
        EXPECT_TRUE(hand::shows("floor1"));
        EXPECT_FALSE(hand::see("floor2"));
        EXPECT_FALSE(hand::see("ClosedBox"));
        EXPECT_EQ(fault(), "");
        tap("Button_ResetFloor");
        EXPECT_TRUE(hand::reads(getTips("tower_no_need_reset")));
        tap("Button_Close");
    }
    // A fall that nobody watches to its end leaves nothing behind.
    player->set("Daily", Value::object({}));
    player->set("TowerFloor", 9);
    open();
    tap("Button_ResetFloor");
    hand::tap("SystemDlg/OkBtn");
    hand::wait(0.5);
    tap("Button_Close", 2);
    EXPECT_FALSE(SceneM::isOpen<UITowerController>());
}

TEST_F(Tower, TellsWhatAResetCosts) {
    struct Case {
        int vip, resets, diamonds;
        std::string question;  // or what the player is told instead
        bool falls;
    };
    enter(30);  // first, because texts are read when the game starts
    const std::string free = punctuated(getTips("refush_tower"), '?');
    for (const Case& now : {Case{0, 0, 10, free, true}, Case{0, 1, 500, getTips("tower_reset_use_out"), false},
                            Case{11, 1, 500, getTips("refush_need_gold", {50}), true},
                            Case{11, 1, 49, getTips("refush_need_gold", {50}), false}}) {
        SCOPED_TRACE(fmt::format("VIP {} after {} resets, with {} diamonds", now.vip, now.resets, now.diamonds));
        player->set("VipLevel", now.vip);
        player->set("Gold", now.diamonds);
        player->set("TowerFloor", 3);
        player->set("Daily", Value::object({}));
        if (now.resets > 0) localworld::Daily{"TowerResets"}.add(*player, now.resets);
        open();
        tap("Button_ResetFloor");
        EXPECT_TRUE(hand::reads(now.question));
        if (hand::see("SystemDlg") && hand::shows("SystemDlg")) tap("SystemDlg/OkBtn", 4);
        EXPECT_EQ((*player)["TowerFloor"].integer(), now.falls ? 1 : 3);
        EXPECT_EQ(PlayerM::getGold(), (*player)["Gold"].integer());
        EXPECT_EQ(fault(), "");
        SceneM::returnMainCCSUI();
    }
}

TEST_F(Tower, ShowsWhatTheFloorGivesAtTheTeamsLevel) {
    struct Case {
        int level, floor, row;  // of the table
    };
    for (const Case& now : {Case{25, 1, 11}, Case{30, 9, 24}, Case{30, 15, 30}}) {
        SCOPED_TRACE(fmt::format("level {}, floor {}", now.level, now.floor));
        play.world.players.clear();
        enter(now.level, {{"TowerFloor", now.floor}, {"TowerChest", now.floor}});
        open();
        const Value& row = DB::getTable("towerencprop").find("Idx", now.row);
        EXPECT_EQ(hand::read("panelbefReward/Label_goldNum"), "X" + row["Item1Num"].text());
        ASSERT_EQ(TowerM::getRewardItems().size(), 6u);
        EXPECT_EQ(TowerM::getRewardItems()[4], row["ItemProp5"].integer());
        EXPECT_TRUE(hand::shows(fmt::format("floor{}", now.floor)));
        EXPECT_FALSE(hand::see(fmt::format("floor{}", now.floor + 1)));
    }
}

TEST_F(Tower, AnArrowIsGoneWhenTheViewIsWhereItLeads) {
    enter(30);
    for (const int floor : {1, 15}) {
        SCOPED_TRACE(floor);
        const bool tall = floor > 1;
        player->set("TowerFloor", floor);
        player->set("TowerChest", floor);
        open();
        EXPECT_FALSE(hand::see("Button_toTop")->enabled());
        EXPECT_EQ(hand::see("Button_toBottom")->enabled(), tall);
        if (tall) tap("Button_toBottom", 0.6);
        EXPECT_FALSE(hand::see("Button_toBottom")->enabled());
        EXPECT_EQ(hand::see("Button_toTop")->enabled(), tall);
        tap("Button_Close");
    }
}

TEST_F(Tower, AClosedChestStaysUntilItsContentWasSeen) {
    enter(30, {{"TowerFloor", 4}, {"Coin", 100}});
    open();
    EXPECT_FALSE(hand::see("floor4"));
    play.world.answers[msgid_P_OPBOXPROP_REQ] = {{"ErrCode", errcode::server_busy}};
    tap("ClosedBox");
    EXPECT_TRUE(hand::shows("ClosedBox"));
    play.world.answers.clear();
    openChest();
    EXPECT_TRUE(hand::shows("floor4"));
    EXPECT_EQ(PlayerM::getCoin(), (*player)["Coin"].integer());
    tap("Button_Close");

    // The answer to an earlier tap got lost.
    player->set("TowerChest", 0);
    open();
    player->set("TowerChest", 4);
    tap("ClosedBox", 1);
    EXPECT_TRUE(hand::shows("floor4"));
}

TEST_F(Tower, KnowsTheTeamAndRunesThatWereChangedLast) {
    enter(40);
    open();
    tap("floor1/Press");
    tap("Button_embattle");
    tap("SeleBtn");
    tap("ConfigPanel/Place5");
    tap("UIEmbSelection/BackBtn");
    tap("RunEconfigBtn");
    tap("runeBar/Slot1");
    tap("UIRune/BackBtn");
    tap("UIEmbattle/BackBtn");
    EXPECT_EQ(TowerM::getMFHeroList().size(), 4u);
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(number("Panel_myHeroList/Label_FightValue"), std::to_string(powerOf(*player, Formation::Tower)));

    // Rune trees can be opened from other screens over the tower.
    const int rune = TowerM::getMyRuneList().at(0).id;
    player->runes[rune] = 1;
    NotificationCenter::postEvent(UpdateTowerRune{.PlayerPower = 5});
    EXPECT_EQ(TowerM::getMyRuneList().at(0).id, rune);
    NotificationCenter::postEvent(UpLvRune{rune});
    settle();
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(number("Panel_myHeroList/Label_FightValue"), std::to_string(powerOf(*player, Formation::Tower)));
}

TEST_F(Tower, ASoldResetCanBeUsedForFree) {
    enter(30, {{"Gold", 60}, {"TowerFloor", 2}});
    localworld::Daily{"TowerResets"}.add(*player);
    open();
    EXPECT_EQ(hand::read("Label_ResetNum"), "0");
    hand::see("Button_AddReset")->setVisible(true);  // no player ever sees it
    tap("Button_AddReset");
    tap("SystemDlg/OkBtn");
    EXPECT_EQ(hand::read("Label_ResetNum"), "1");
    EXPECT_EQ(PlayerM::getGold(), 10);
    tap("Button_ResetFloor");
    tap("SystemDlg/OkBtn", 4);
    EXPECT_EQ((*player)["TowerFloor"].integer(), 1);
    EXPECT_EQ(PlayerM::getGold(), 10);
}

TEST_F(Tower, StandsAsTheServerHasItAfterALostConnection) {
    enter(40, {{"TowerFloor", 7}, {"TowerChest", 4}});
    const auto breakOff = [this] {
        play.servers.first.cutAll();
        hand::wait(4);
        settle();
    };
    open();
    tap("Button_ResetFloor");
    tap("SystemDlg/CancelBtn");
    breakOff();
    EXPECT_EQ(fault(), "");
    EXPECT_TRUE(hand::shows("ClosedBox"));
    openChest();
    breakOff();
    EXPECT_EQ(fault(), "");
    tap("floor7/Press");
    EXPECT_TRUE(hand::shows("Panel_myHeroList/Hero"));
    breakOff();
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(number("Panel_myHeroList/Label_FightValue"), std::to_string(powerOf(*player, Formation::Tower)));
    fightOn();
    EXPECT_EQ(fault(), "");
}

TEST_F(Tower, KnowsWhatHappenedWhenTheAnswerGotLost) {
    struct Case {
        const char *before, *button;
        int floor, chest, next;
    };
    for (const Case& now :
         {Case{"floor7/Press", "Button_Fight", 7, 7, 8}, Case{"floor9/Press", "Button_Fight", 9, 7, 10},
          Case{"Button_ResetFloor", "SystemDlg/OkBtn", 7, 7, 1}, Case{nullptr, "ClosedBox", 7, 4, 7}}) {
        SCOPED_TRACE(fmt::format("{} on floor {}", now.button, now.floor));
        play.world.players.clear();
        enter(50, {{"TowerFloor", now.floor}, {"TowerChest", now.chest}});
        open();
        if (now.before) tap(now.before);
        play.servers.first.faults.drop = true;
        EXPECT_TRUE(hand::tap(now.button));
        hand::wait(0.7);
        play.servers.first.faults.drop = false;
        play.servers.first.cutAll();
        hand::wait(4);
        settle();
        EXPECT_EQ(fault(), "");
        EXPECT_EQ(number("Label_CurrentFloor"), std::to_string(now.next));
        EXPECT_TRUE(hand::shows(now.next == 10 ? "ClosedBox" : fmt::format("floor{}", now.next)));
        EXPECT_FALSE(hand::see(fmt::format("floor{}", now.next + 1)));
        EXPECT_FALSE(hand::shows("Button_Fight"));
        EXPECT_EQ(PlayerM::getCoin(), (*player)["Coin"].integer());
    }
}

TEST_F(Tower, StrangeNumbersDoNoHarm) {
    enter(40);
    for (const double number : {1e12, -1e12, -1.0, 0.0}) {
        SCOPED_TRACE(number);
        Value heroes = Value::list(), guards = Value::list(), runes = Value::list();
        for (const auto& [place, hero] : lineupOf(*player, Formation::Normal).heroes) {
            heroes.push({{"KindID", hero}, {"FomtIdx", place}, {"Power", number}, {"Level", number}});
            guards.push({{"ID", number}, {"FmtIdx", place}, {"Star", number}, {"Color", number}});
            runes.push({{"RuneID", number}, {"RunePower", number}});
        }
        Value floor{
            {"CurID", number}, {"Level", number}, {"Power", number}, {"FormtHero", guards}, {"RuneList", runes}};
        Value tower{{"ErrCode", 0}, {"CurTIF", floor}, {"MycNum", 5}, {"MycInfo", heroes}, {"MyRuneList", runes}};
        play.world.answers[msgid_P_OPTOWER_REQ] = tower;
        open();
        tap(fmt::format("floor{}/Press", TowerM::getCurFloor()));
        EXPECT_TRUE(hand::shows("Panel_Fight"));
        EXPECT_GE(TowerM::getFightValue(), 0);
        tap("Button_return");
        tap("Button_Close");

        const Value thing{{"ID", number}, {"Param1", number}, {"Param2", number}, {"CurValue", number}};
        play.world.answers[msgid_P_OPTOWER_REQ] = tower.set("CurTIF", floor.set("CurID", 4)).set("HasBox", 1);
        play.world.answers[msgid_P_OPBOXPROP_REQ] = {{"ErrCode", 0},
                                                     {"EncNum", number},
                                                     {"EncInfo", Value::list({thing})},
                                                     {"HeroPopNum", 9},
                                                     {"HeroPopInfo", runes}};
        open();
        openChest();
        EXPECT_TRUE(hand::shows("floor4"));
        tap("Button_Close");
    }
}

TEST_F(Tower, AHeroWhoGrowsOverTheTowerFightsAsHeIsNow) {
    enter(45);
    open();
    player->heroes.at(lineupOf(*player, Formation::Tower).heroes.begin()->second).star += 1;
    EXPECT_NE(fault(), "");
    DMRole::showAgain();
    settle();
    EXPECT_EQ(fault(), "");

    MenuM::clickMenu(MenuM::eMenu_Arena);
    MenuM::clickMenu(MenuM::eMenu_Emb);
    settle();
    tap("SeleBtn");
    tap("ConfigPanel/Place5");
    tap("UIEmbSelection/BackBtn");
    tap("UIEmbattle/BackBtn");
    EXPECT_EQ(TowerM::getMFHeroList().size(), 4u) << "he never chose a team for the tower";
    EXPECT_EQ(fault(), "");
}

TEST_F(Tower, APlayerWhoDoesNotReadNeverSeesAnotherTowerThanTheServers) {
    enter(45, {{"TowerFloor", 10}, {"VipLevel", 12}});
    // He neither fights nor changes his rune trees, after which the normal line-up's power is told only with the next
    // total.
    for (const int request : {msgid_P_CLIMBTOWER_REQ, msgid_P_OPRUNESEL_REQ})
        play.world.answers[request] = {{"ErrCode", errcode::server_busy}};
    BlindPlayer blind(*player);
    const auto towerFault = [this] {
        const bool growing = SceneM::isOpen<UIRoleController>() || SceneM::isOpen<UISmithyController>();
        return growing ? std::string() : fault();
    };
    blind.visits({MenuM::eMenu_Tower,
                  UITowerController::kScreen.name,
                  towerFault,
                  {"ClosedBox", "Button_BoxOk", "Press", "Button_embattle", "Button_ResetFloor", "OkBtn", "SeleBtn",
                   "Place1", "BackBtn", "Button_return"}});
    const auto hasAsked = [this](int request) { return asked[request] > 0; };
    EXPECT_EQ(blind.playUntil(hasAsked, {msgid_P_RESETTOWER_REQ, msgid_P_FMT_HERO_TOWER_REQ}, 250), "");
}
