#include "localworld/Arena.h"

#include "arena/ArenaM.h"
#include "arena/ArenaRank.h"
#include "arena/ArenaRules.h"
#include "arena/ArtifactM.h"
#include "arena/UIArenaController.h"
#include "arena/UIArenaWorship.h"
#include "arena/UIArtifactController.h"
#include "battle/BattleM.h"
#include "engine/Core.h"
#include "engine/Digits.h"
#include "engine/Sprite.h"
#include "framework/functions.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

using localworld::ArenaLadder;

namespace {

class ArenaRoom : public testing::Test {
protected:
    /// Enters at noon, so that neither midnight nor the nightly reward comes in the middle of a test.
    localworld::Player& enter(int level = 42, Playground::Entries entries = {}) {
        while (timing::date().hour != 12) timing::turn(3600);
        player = &play.enterAsVeteran(level, entries);
        play.servers.first.watch = [this](int id, const Value&) { ++asked[id]; };
        return *player;
    }
    void open() {
        SceneM::close<UIArenaController>();
        MenuM::clickMenu(MenuM::eMenu_Arena);
        settle();
    }
    /// Lets time pass in large steps until the server has answered and every show is over.
    static void settle() { EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back"; }
    static void tap(std::string_view name) {
        EXPECT_TRUE(hand::tap(name)) << name;
        settle();
    }
    int rank() { return ArenaLadder(play.world, player->zone()).rankOf(player->id); }
    /// Says what the screen knows otherwise than the server, or nothing.
    std::string fault() {
        const std::tuple<const char*, int, int> numbers[] = {
            {"rank", ArenaM::getCurRank(), rank()},
            {"attempts", ArenaM::getChaAmount(), localworld::arenaFightsLeft(*player)},
            {"skill points", PlayerM::getSkillp(), (*player)["SkillP"].integer()},
            {"purchases", ArenaM::getBuyedNum() - 1, localworld::kArenaPurchases.count(*player)}};
        for (const auto& [what, shown, real] : numbers)
            if (shown != real) return fmt::format("{} are {}, and {} are shown", what, real, shown);
        return {};
    }

    Playground play{{}, "EN"};
    localworld::Player* player = nullptr;
    std::map<int, int> asked;
};

bool waitFor(const char* widget, double seconds = 60) {
    return hand::waitFor([widget] { return hand::see(widget) && hand::shows(widget); }, seconds);
}

}  // namespace

TEST_F(ArenaRoom, AVeteranClimbsIntoTheTopHundredByTapsWithinTwoDays) {
    constexpr int kDays = 2, kFights = 5, kCards = 3;
    enter();
    open();
    EXPECT_EQ(rank(), 1001);
    for (int day = 1; day <= kDays; ++day) {
        for (int fight = 1; fight <= kFights && rank() > 100; ++fight) {
            const int honour = (*player)["Feats"].integer();
            tap(fmt::format("Panel_ChaItem_{}/Button_Fight", kCards));
            ASSERT_TRUE(hand::tap("Button_Enter"));
            ASSERT_TRUE(waitFor("PassBtn"));
            ASSERT_TRUE(hand::tap("PassBtn"));
            ASSERT_TRUE(waitFor("BackBtn"));
            ASSERT_TRUE(hand::tap("BackBtn"));
            ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UIArenaController>() && !SceneM::isChanging(); }, 60));
            settle();
            EXPECT_EQ(fault(), "");
            EXPECT_EQ((*player)["Feats"].integer(), honour + ArenaM::getArenaLogData().at(0).honour);
        }
        timing::turn(24 * 3600);
        open();
        if (hand::see("Btn_Confirm")) tap("Btn_Confirm");
    }
    EXPECT_LE(rank(), 110) << "others may have passed him overnight";
}

TEST_F(ArenaRoom, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    enter(42, {{"VipLevel", 12}});
    BlindPlayer blind(*player);
    const auto same = [this] { return fault(); };
    blind.visits({MenuM::eMenu_Arena, "uiArena", same, {"Button_buyNum", "Btn_Worship", "Button_Worship"}});
    localworld::kArenaFights.add(*player, 5);
    // Other rooms have tests of their own.
    for (const char* elsewhere : {MenuM::eMenu_Emb, MenuM::eMenu_Bag, MenuM::eMenu_Role, MenuM::eMenu_Task,
                                  MenuM::eMenu_Soc, MenuM::eMenu_ArenaShop})
        MenuM::setOpener(elsewhere, [](const Value&) { return false; });
    const auto hasAsked = [this](int request) { return asked[request] > 0; };
    EXPECT_EQ(blind.playUntil(hasAsked, {msgid_P_BUY_CHLG_REQ, msgid_P_WORSHIP_REQ, msgid_P_CHALLENGE_REQ}, 250), "");
}

TEST_F(ArenaRoom, ARivalWhoHasMovedOnLetsTheArenaBeginAnew) {
    for (const bool early : {true, false}) {
        SCOPED_TRACE(early ? "before both teams are shown" : "before the fight");
        if (!player) enter();
        open();
        if (!early) tap("Panel_ChaItem_1/Button_Fight");
        ArenaLadder ladder(play.world, player->zone());
        const int before = (*player)["ArenaRivals"][0]["Rank"].integer();
        ladder.swap(before, before - 1);
        const int looks = asked[msgid_P_OPENRACE_REQ];
        tap(early ? "Panel_ChaItem_1/Button_Fight" : "Button_Enter");
        EXPECT_TRUE(hand::reads(getTips("nocompisreset")));
        tap("OkBtn");
        EXPECT_EQ(asked[msgid_P_OPENRACE_REQ], looks + 1);
        EXPECT_FALSE(hand::see("Panel_fightBef"));
        EXPECT_EQ(localworld::arenaFightsLeft(*player), 5);
    }
}

TEST_F(ArenaRoom, TheChosenRivalStaysUntilThePlayerHasDecided) {
    enter();
    open();
    tap("Panel_ChaItem_1/Button_Fight");
    asked.clear();
    player->set("Level", 43);  // as a task brings it that is claimed over the arena
    localworld::tellTotals(*player);
    hand::wait(1);
    EXPECT_EQ(hand::read("Panel_MyheroList/Label_Lv"), "LV43");
    EXPECT_EQ(asked[msgid_P_OPENRACE_REQ], 0);
    tap("Button_FightClose");
    EXPECT_EQ(asked[msgid_P_OPENRACE_REQ], 1);
    EXPECT_EQ(fault(), "");

    tap("Panel_ChaItem_1/Button_Fight");
    ASSERT_TRUE(play.loseAnswerTo("Button_Enter"));
    settle();
    EXPECT_FALSE(hand::see("Panel_fightBef")) << "he may have fought";
    EXPECT_EQ(fault(), "");
}

TEST_F(ArenaRoom, ARestingTeamDoesNotFightUntilTheTimeIsOverOrPaidFor) {
    enter(42, {{"Gold", 100}});
    player->set(localworld::kArenaRest, timing::calendar() + 241);
    open();
    tap("Panel_ChaItem_1/Button_Fight");
    EXPECT_EQ(asked[msgid_P_OPRACE_CHALLENGEBUTTON_REQ], 0);
    EXPECT_FALSE(hand::shows("Button_refreshCha"));
    const int price = Value(hand::read("Label_fee")).integer();
    tap("Button_des");
    tap("OkBtn");
    EXPECT_EQ((*player)["Gold"].integer(), 100 - price);
    EXPECT_EQ(PlayerM::getGold(), 100 - price);
    EXPECT_TRUE(hand::shows("Button_refreshCha"));

    player->set(localworld::kArenaRest, timing::calendar() + 5);
    open();
    tap("Button_des");
    hand::wait(6);
    EXPECT_FALSE(hand::reads(getTips("iscleannow"))) << "nothing is left to pay for";
    tap("Panel_ChaItem_1/Button_Fight");
    EXPECT_TRUE(hand::see("Panel_fightBef"));
}

TEST_F(ArenaRoom, SellsAttemptsOnlyToWhoMayAndCanPay) {
    enter();
    const struct {
        int vip, bought, diamonds;
        const char *offer, *tip;  // what the player reads; neither stands for the purchase of diamonds
    } cases[] = {{4, 0, 100, " 10 ", ""},          {4, 1, 100, " 50 ", ""}, {4, 1, 30, "", ""},
                 {4, 2, 100, "", "buyamountdone"}, {0, 0, 9, "", ""},       {0, 0, 10, "", "buyamountdone"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(fmt::format("VIP {}, {} bought, {} diamonds", one.vip, one.bought, one.diamonds));
        player->set("Daily", Value());
        player->set("VipLevel", one.vip);
        player->set("Gold", one.diamonds);
        localworld::kArenaPurchases.add(*player, one.bought);
        localworld::kArenaFights.add(*player, 5 + 5 * one.bought);
        localworld::tellTotals(*player);
        open();
        tap("Panel_ChaItem_1/Button_Fight");
        EXPECT_EQ(hand::see("Panel_Buy") != nullptr, *one.offer != 0);
        EXPECT_TRUE(hand::reads(one.offer));
        EXPECT_TRUE(hand::reads(getTips(one.tip)));
        const bool diamonds = !*one.offer && !*one.tip;
        EXPECT_EQ(SceneM::isOpen("UIPopupWin"), diamonds);
        if (diamonds) tap("UIPopupWin/CancelBtn");
        hand::wait(4);
    }
}

TEST_F(ArenaRoom, AfterMidnightNobodyPaysForAttemptsThatHeHasAnyway) {
    enter(42, {{"VipLevel", 5}});
    for (const char* button : {"Panel_Buy/OkBtn", "Button_buyNum"}) {
        SCOPED_TRACE(button);
        localworld::kArenaFights.add(*player, 5);
        open();
        tap("Button_buyNum");
        EXPECT_TRUE(hand::see("Panel_Buy"));
        if (std::string_view(button) == "Button_buyNum") tap("Panel_Buy/CancelBtn");
        const timing::Date now = timing::date();
        timing::turn(24 * 3600 - now.hour * 3600 - now.minute * 60 - now.second);
        tap(button);
        EXPECT_FALSE(hand::see("Panel_Buy"));
        EXPECT_EQ(ArenaM::getChaAmount(), 5);
        EXPECT_EQ(localworld::kArenaPurchases.count(*player), 0);
    }
}

TEST_F(ArenaRoom, TheSecondTapOnACrossReachesNothingUnderIt) {
    enter();
    open();
    for (const auto& [way, cross] : {std::pair{"Btn_Rank", "Button_RankClose"},
                                     {"Panel_ChaItem_1/Button_Fight", "Button_FightClose"},
                                     {"Btn_Worship", "Button_Close"}}) {
        SCOPED_TRACE(cross);
        tap(way);
        const Node* button = hand::see(cross);
        ASSERT_TRUE(button);
        const Vec2 middle = button->worldCenter();
        asked.clear();
        hand::tap(middle);
        hand::tap(middle);
        settle();
        EXPECT_FALSE(hand::shows(cross));
        EXPECT_TRUE(asked.empty());
    }
}

TEST_F(ArenaRoom, WorshipPaysOnceAndMarksTheShrineThatTheServerNames) {
    enter(42, {{"Coin", 700000}, {"SkillP", 100}, {"VipLevel", 4}});
    open();
    tap("Btn_Worship");
    EXPECT_FALSE(hand::shows("Panel_Item_1/Button_Worship"));
    EXPECT_FALSE(hand::shows("Panel_Item_2/Button_Worship"));
    tap("Panel_Item_3/Button_Worship");
    tap("Panel_Item_3/Button_Worship");
    EXPECT_EQ(asked[msgid_P_WORSHIP_REQ], 1);
    EXPECT_EQ(PlayerM::getCoin(), 400000);
    EXPECT_EQ(PlayerM::getSkillp(), 250);
    tap("Button_Close");
    EXPECT_EQ(hand::read("Label_SkillTip"), "Skill points: 250");
    // A late reply about another shrine
    tap("Btn_Worship");
    player->tell(msgid_P_WORSHIP_ACK, {{"ErrCode", 0}, {"Rank", 1}, {"CurCoin", 5}});
    NetController::sendMsg(msgid_P_TOPRANK_REQ);
    settle();
    EXPECT_TRUE(ArenaM::getWorship(1));
    EXPECT_FALSE(ArenaM::getWorship(2));
    EXPECT_EQ(PlayerM::getCoin(), 5);
}

TEST_F(ArenaRoom, AShrineIsNoLongerTooDearForWhoHasBoughtMoneyInFrontOfIt) {
    enter(42, {{"Coin", 100}});
    open();
    tap("Btn_Worship");
    const auto ink = [] { return hand::see("Panel_Item_3/Label_Worship")->color(); };
    const Color tooDear = ink();
    player->set("Coin", 300000);
    localworld::tellTotals(*player);
    EXPECT_TRUE(hand::waitFor([&] { return ink() != tooDear; }));
}

TEST_F(ArenaRoom, AShrineTellsTheTruthAfterALostAnswerAndOnTheNextDay) {
    enter(42, {{"Coin", 700000}});
    open();
    tap("Btn_Worship");
    ASSERT_TRUE(play.loseAnswerTo("Panel_Item_3/Button_Worship"));
    EXPECT_TRUE(hand::shows("Panel_Item_3/Worshipped"));
    EXPECT_FALSE(hand::shows("Panel_Item_3/Money"));
    timing::turn(24 * 3600);
    EXPECT_TRUE(hand::waitFor([] { return !hand::shows("Panel_Item_3/Worshipped"); }));
    tap("Panel_Item_3/Button_Worship");
    EXPECT_EQ(asked[msgid_P_WORSHIP_REQ], 2);
    EXPECT_TRUE(hand::shows("Panel_Item_3/Worshipped"));
}

TEST_F(ArenaRoom, AHeroWhoGrowsOverTheChallengeIsShownAsHeIsNow) {
    enter();
    open();
    tap("Panel_ChaItem_1/Button_Fight");
    const auto shown = [] {
        return dynamic_cast<const Digits&>(*hand::see("Panel_MyheroList/Label_FightValue")).text();
    };
    const std::string before = shown();
    const int hero = lineupOf(*player, localworld::Formation::Normal).heroes.begin()->second;
    player->souls[hero] = 1000;
    MenuM::clickMenu(MenuM::eMenu_Role);
    settle();
    tap(fmt::format("UIRole/Hero{}", hero));
    tap("Btn_AddStar");
    hand::wait(10);
    hand::tap(Vec2{480, 320});  // the celebration
    hand::wait(2);
    MenuM::buyMasory();  // leaves the page without a way back
    settle();
    SceneM::destroyCCSUI("UIRecharge2");
    settle();
    EXPECT_NE(shown(), before);
    EXPECT_EQ(shown(), std::to_string(localworld::powerOf(*player)));
    EXPECT_EQ(hand::read("Label_CurFightValue"), shown());
}

TEST_F(ArenaRoom, TheGoldenFightIsOneThatThePlayerCanWin) {
    enter();
    const int own = localworld::powerOf(*player);
    const struct {
        double power[3];  // of the rivals, as parts of the player's own. The last one has the highest rank
        int golden;
    } cases[] = {{{0.5, 0.7, 0.85}, 3}, {{0.5, 0.7, 1.4}, 2}, {{0.5, 1.2, 0.8}, 3}, {{1.2, 1.5, 2}, 1}};
    for (const auto& one : cases) {
        Value rivals = Value::list();
        for (int i = 0; i < 3; ++i)
            rivals.push({{"ID", 910000 + i},
                         {"Rank", 30 - i},
                         {"Power", static_cast<int>(own * one.power[i])},
                         {"THeroNum", 1},
                         {"THeroLst", Value::list({{{"HeroID", 7}, {"FomtIdx", 2}}})}});
        play.world.answers[msgid_P_OPENRACE_REQ] = {
            {"ErrCode", 0}, {"Power", own}, {"CanChaNum", 5}, {"ChaNum", 3}, {"ChaPlayerLst", rivals}};
        open();
        for (int card = 1; card <= 3; ++card) {
            const auto& button = *hand::see(fmt::format("Panel_ChaItem_{}/Button_Fight", card));
            const auto& caption = dynamic_cast<const Sprite&>(*button.find("Caption"));
            EXPECT_EQ(caption.pictureName().find("gold") != std::string::npos, card == one.golden) << card;
        }
    }
}

TEST_F(ArenaRoom, TheLogTellsEachKindOfFight) {
    enter();
    const int me = player->id;
    const struct {
        int challenger, result, before, after, seconds, points, coins;
        const char* text;
    } fights[] = {
        {me, 0, 131, 128, 90000, 40, 800, " 1 d ago: You fought 【Ann】 and won rank 128. Skill points 40, Coins 800"},
        {me, 0, 5, 5, 7200, 0, 500, " 2 h ago: You fought 【Ann】 and won. Coins 500"},
        {me, 1, 5, 5, 59, 0, 0, " You fought 【Ann】 and lost. Your rank stays"},
        {7, 1, 9, 9, 60, 0, 0, " 1 min ago: 【Ann】 challenged you. You won and held your place"},
        {7, 0, 131, 128, 60, 0, 0,
         " 1 min ago: 【Ann】 challenged you. You lost and fell to rank 131. Go and win it back!"},
        {7, 0, 1, 1, 60, 0, 0, " 1 min ago: 【Ann】 challenged you. You lost, but keep your rank"}};
    Value log = Value::list();
    for (const auto& fight : fights)
        log.push({{"EName", "Ann"},
                  {"DiffTime", fight.seconds},
                  {"BlogIF",
                   {{"ChallID", fight.challenger},
                    {"Result", fight.result},
                    {"BefRank", fight.before},
                    {"AftRank", fight.after},
                    {"SkillNum", fight.points},
                    {"CoinNum", fight.coins}}}});
    play.world.answers[msgid_P_GET_RACELOG_REQ] = {{"ErrCode", 0}, {"LogIF", log}};
    open();
    const std::vector<ArenaLogEntry>& entries = ArenaM::getArenaLogData();
    ASSERT_EQ(entries.size(), std::size(fights));
    EXPECT_EQ(entries.back().secondsAgo, fights[0].seconds) << "the newest stands first";
    for (std::size_t i = 0; i < std::size(fights); ++i) EXPECT_TRUE(hand::reads(fights[i].text)) << fights[i].text;
}

TEST_F(ArenaRoom, StrangeRepliesOnlyLeaveThingsOut) {
    enter();
    const Value hero{{"HeroID", 7}, {"Star", 70}, {"FomtIdx", 2}, {"Level", -3}}, lost{{"HeroID", 3}, {"FomtIdx", 9}};
    const auto rival = [&](int rank, const Value& team) {
        return Value{{"ID", rank}, {"Rank", rank}, {"MHeroID", 99999}, {"THeroNum", 50}, {"THeroLst", team}};
    };
    const Value rivals =
        Value::list({rival(5, Value::list()), rival(4, Value::list({hero, lost})), {}, rival(2, "no list")});
    play.world.answers[msgid_P_OPENRACE_REQ] = {{"ErrCode", 0},        {"ChaNum", 4},    {"ChaPlayerLst", rivals},
                                                {"FailCD", -5},        {"CanChaNum", 1}, {"YEncNum", 9},
                                                {"SkillP", 2147483647}};
    play.world.answers[msgid_P_OPRACE_CHALLENGEBUTTON_REQ] = {{"ErrCode", 0}};
    play.world.answers[msgid_P_TOPRANK_REQ] = {{"ErrCode", 0}, {"RankIF", rivals}};
    open();
    EXPECT_FALSE(hand::shows("Panel_ChaItem_1"));
    EXPECT_TRUE(hand::shows("Panel_ChaItem_2"));
    EXPECT_FALSE(hand::shows("Panel_ChaItem_3"));
    tap("Panel_ChaItem_2/Button_Fight");
    EXPECT_TRUE(hand::see("Panel_EnheroList/Panel_Hero_2"));
    EXPECT_FALSE(hand::see("Panel_Hero_9"));
    tap("Button_FightClose");
    EXPECT_TRUE(hand::shows("TopBar"));
    tap("Btn_Rank");
    tap("Button_RankClose");
    play.world.answers[msgid_P_CHALLENGE_REQ] = {{"ErrCode", errcode::chal_use_out}};
    tap("Panel_ChaItem_2/Button_Fight");
    tap("Button_Enter");
    EXPECT_TRUE(hand::see("Panel_fightBef")) << "a refusal changes nothing";
}

TEST_F(ArenaRoom, ANewLogInKnowsNothingOfTheLastPlayer) {
    enter();
    open();
    ASSERT_FALSE(ArenaM::getFighters().empty());
    ArenaM::init();
    EXPECT_TRUE(ArenaM::getFighters().empty());
    EXPECT_EQ(ArenaM::getCurRank(), 0);
    EXPECT_EQ(ArenaM::getBuyedNum(), 0);
}

TEST_F(ArenaRoom, AnAbsentCaptainIsShownAsTheFirstHero) {
    enter();
    Node& place = SceneM::curScene().add<Node>();
    auto* rival = addComponent<ArenaRank>(place, ArenaPlayer{.name = "Ann"});
    rival->createFighter();
    rival->createFighter();
    EXPECT_EQ(place.children().size(), 1u);
    EXPECT_GT(place.size().height, 0);
}

TEST_F(ArenaRoom, TheArtifactIsProtectedForAWhileAndThenCanBeFoughtFor) {
    enter();
    const Value holder{{"DispName", "100% Ann"}, {"CHeroID", 7}, {"ProtLTime", 3}};
    player->tell(msgid_P_GETHOLDER_ACK, {{"ErrCode", 0}, {"ObsvType", 1}, {"HolderIf", holder}});
    player->tell(msgid_P_ARTIFCHG_NTF, {{"ChgType", 3}, {"HdName", "100% Ann"}, {"SrcHdName", "%s"}});
    NetController::sendMsg(msgid_P_TODRESS_PROMPT_REQ, Value::object({}), false);
    hand::wait(0.5);
    EXPECT_TRUE(hand::reads("100% Ann beat %s")) << "names are no formats";
    SceneM::open<UIArtifactController>();
    hand::wait(5);
    EXPECT_FALSE(hand::see("ArtifactNotice")) << "it has left the screen";
    EXPECT_EQ(hand::read("NoArtTime"), "00:00:00");
    const localworld::Team own = teamOf(*player, localworld::Formation::Normal);
    const Value fight = decide(own, {localworld::arenaTeam(play.world, 910900)}, 1).record;
    play.world.answers[msgid_P_ROBARTIF_REQ] = Value(fight).set("ErrCode", 0);
    settle();
    ASSERT_TRUE(hand::tap("OutTimeBtnGet"));
    EXPECT_TRUE(waitFor("PassBtn"));
    EXPECT_EQ(BattleM::getBattleType(), BattleM::TYPE_SNATCH);
}
