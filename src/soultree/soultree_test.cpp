#include "base/Clock.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Touch.h"
#include "framework/SceneM.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"
#include "menu/GameM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "soultree/UIYGodController.h"
#include "soultree/UIYGodModeController.h"
#include "soultree/UIYGodReviveController.h"
#include "soultree/YGodM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "uikit/UIPopupWinController.h"

#include <gtest/gtest.h>

using localworld::Daily;

namespace {

constexpr Daily kDeals{"TreeDeals"};
constexpr const char* kResting = "Your team is resting. Skip the wait for diamonds?";
constexpr int kEasyFoes = 1, kHardestFoes = 378;
constexpr int kOpensAt = 20;  // the server answers nobody of a lower level

class SoulTreeTest : public testing::Test {
protected:
    localworld::Player& enter(int level, const Value& tree = {}) {
        player_ = &play_.enterAsVeteran(level, {{"Gold", 1000}});
        player_->set("Level", std::max(level, kOpensAt));
        player_->set("Daily", Value());
        if (!tree.isNothing()) kDeals.add(*player_);
        player_->set("SoulTree", tree);
        play_.servers.first.watch = [this](int id, const Value& data) { asked_.push_back({id, data}); };
        openTree();
        return *player_;
    }
    static void openTree() {
        SceneM::close<UIYGodController>();
        MenuM::clickMenu(MenuM::eMenu_YGod);
        ASSERT_TRUE(hand::waitFor([] { return hand::read("Label_Num") != "？"; }));
    }
    static Value waiting(int group, int multiple, double rest = 0, int leader = 0) {
        return {{"MIdx", group}, {"MulEnc", multiple}, {"HeroID", leader}, {"RestsUntil", timing::calendar() + rest}};
    }
    int asked(int messageId) const {
        return static_cast<int>(std::ranges::count_if(asked_, [&](auto& one) { return one.first == messageId; }));
    }
    static bool agree(const char* question) {
        if (!hand::waitFor([&] { return hand::reads(question); }, 2)) return false;
        hand::wait(0.4);  // a faster tap would still mean the question before
        return hand::tap("OkBtn");
    }
    static bool revealed() {
        return hand::waitFor([] { return touches::enabled() && hand::shows("Multiple"); });
    }
    /// The team rests after a fight.
    static bool backAtTree() {
        return SceneM::isOpen<UIYGodController>() && hand::shows("Panel_Sub") && touches::enabled();
    }
    /// Watches a fight no longer than he must, and leaves its result.
    static void endFight(const char* leave) {
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("PassBtn"); }, 20));
        hand::tap("PassBtn");
        ASSERT_TRUE(hand::waitFor([&] { return hand::shows(leave); }, 30)) << leave;
    }
    Playground play_{{}, "EN"};
    localworld::Player* player_ = nullptr;
    std::vector<std::pair<int, Value>> asked_;
};

}  // namespace

TEST_F(SoulTreeTest, ADayAtTheTreeByTapsAlone) {
    localworld::Player& player = enter(42);
    EXPECT_TRUE(hand::shows("Button_Match"));
    hand::tap("Button_Challenge");
    ASSERT_TRUE(agree("You need a match first. Find one now?"));
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UIYGodModeController>(); }));
    hand::tap("Mode1/Button_Challenge");
    for (int fights = 1; fights <= 5; ++fights) {
        SCOPED_TRACE(fights);
        ASSERT_TRUE(revealed());
        EXPECT_EQ(hand::read("Label_Num"), std::to_string(5 - fights));
        EXPECT_EQ(hand::read("Multiple"), player["SoulTree"]["MulEnc"].text());
        const Value& group = YGodM::getyGodInstanceProp(player["SoulTree"]["MIdx"].integer());
        const int multiple = player["SoulTree"]["MulEnc"].integer();
        const double coins = player["Coin"].number(), points = player["RuneExp"].number();
        hand::tap("Button_Challenge");
        endFight("BackBtn");
        EXPECT_EQ(player["Coin"].number(), coins + group["EncourageCoin"].number() * multiple);
        EXPECT_EQ(player["RuneExp"].number(), points + group["EncourageItem3Num"].number() * multiple);
        hand::tap("BackBtn");
        ASSERT_TRUE(hand::waitFor([] { return backAtTree(); }, 20));
        EXPECT_EQ(PlayerM::getCoin(), player["Coin"].integer());
        EXPECT_TRUE(hand::shows("Image_QuestionMark"));

        hand::tap("Button_Refresh");
        hand::tap("Mode1/Button_Challenge");
        ASSERT_TRUE(agree(kResting));
        if (fights == 5) break;  // the end of this rest would bring him nothing
        ASSERT_TRUE(agree("Diamonds to skip the wait: 10. Go ahead?"));
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("Panel_Phy"); }));
        EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
        hand::tap("Button_Refresh");
        hand::tap("Mode1/Button_Challenge");
    }
    ASSERT_TRUE(agree("No refreshes left. Buy more?"));
    ASSERT_TRUE(
        hand::waitFor([] { return hand::see("UIPopupWin/GoToBtn") && hand::see("UIPopupWin/GoToBtn")->enabled(); }));
    const int diamonds = PlayerM::getGold();
    hand::wait(0.4);
    hand::tap("UIPopupWin/GoToBtn");
    ASSERT_TRUE(hand::waitFor([] { return !SceneM::isOpen<UIPopupWinController>(); }));
    EXPECT_EQ(hand::read("Label_Num"), "5");
    EXPECT_EQ(PlayerM::getGold(), diamonds - 100);
    EXPECT_EQ(player["Gold"].integer(), diamonds - 100);
}

TEST_F(SoulTreeTest, ALostTeamIsRevivedThreeTimesWithTheChosenBoost) {
    localworld::Player& player = enter(30, waiting(kHardestFoes, 8));
    const int boosts[] = {1, 3, 4}, prices[] = {20, 40, 80};
    hand::tap("Button_Challenge");
    for (int i = 0; i < 3; ++i) {
        SCOPED_TRACE(i);
        endFight("Button_Revive");
        EXPECT_TRUE(hand::reads(fmt::format("HP +{}%", 5 << i)));
        const int diamonds = player["Gold"].integer();
        hand::tap(fmt::format("Image_Attr{}", boosts[i]));
        hand::tap("Button_Revive");
        ASSERT_TRUE(hand::waitFor([] { return !SceneM::isOpen<UIYGodReviveController>(); }));
        EXPECT_EQ(asked_.back().second.json(), Value({{"Ext", 0}, {"Type", 1}, {"AscType", boosts[i]}}).json());
        EXPECT_EQ(player["Gold"].integer(), diamonds - prices[i]);
    }
    endFight("BackBtn");
    EXPECT_FALSE(SceneM::isOpen<UIYGodReviveController>());
}

TEST_F(SoulTreeTest, ARevivalWhoseAnswerGotLostCounts) {
    localworld::Player& player = enter(30, waiting(kHardestFoes, 8));
    hand::tap("Button_Challenge");
    endFight("Button_Revive");
    const int diamonds = player["Gold"].integer();
    int told = 0;
    Owner hears;
    NotificationCenter::listen<TipShown>(
        hears, [&told] { told += hand::reads("Your revived team fought on, and lost again"); });
    for (const auto& [boost, paid] : {std::pair{10, 20}, {20, 60}}) {
        ASSERT_TRUE(play_.loseAnswerTo("Button_Revive"));
        EXPECT_EQ(player["Gold"].integer(), diamonds - paid);
        EXPECT_TRUE(hand::reads(fmt::format("HP +{}%", boost))) << "the offer is the next one";
        EXPECT_TRUE(hand::reads(std::to_string(YGodM::getReviveProp(YGodM::revivedCnt() + 1)["NeedGold"].integer())));
    }
    ASSERT_TRUE(play_.loseAnswerTo("Button_Revive"));
    EXPECT_TRUE(hand::waitFor([] { return backAtTree(); }, 20)) << "there is no fourth revival";
    EXPECT_EQ(told, 3);
}

TEST_F(SoulTreeTest, WhoCannotPayForARevivalKeepsTheOfferAndCanLeave) {
    localworld::Player& player = enter(30, waiting(kHardestFoes, 8));
    hand::tap("Button_Challenge");
    endFight("Button_Revive");
    player.set("Gold", 19);
    hand::tap("Image_Attr2");
    hand::tap("Button_Revive");
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UIPopupWinController>(); }));
    hand::wait(0.5);
    hand::tap("UIPopupWin/CancelBtn");
    EXPECT_TRUE(hand::shows("Image_Attr2/Chosen"));
    EXPECT_EQ(player["Gold"].integer(), 19);
    const auto priceTurns = [&player](Color ink, int diamonds) {
        player.set("Gold", diamonds);
        localworld::tellTotals(player);
        return hand::waitFor([ink] { return hand::see("Price")->find<Label>("")->color() == ink; });
    };
    EXPECT_TRUE(priceTurns(ccs::kLack, 19));
    EXPECT_TRUE(priceTurns(ccs::COLOR_WHITE, 20));
    hand::tap("Button_Close");
    ASSERT_TRUE(hand::waitFor([] { return backAtTree(); }, 20));
    EXPECT_EQ(player["SoulTree"]["MIdx"].integer(), kHardestFoes);
}

TEST_F(SoulTreeTest, TheHeartAlwaysComesToRest) {
    localworld::Player& player = enter(19, waiting(kEasyFoes, 2));
    const auto refresh = [&](int multiple) {
        play_.world.answers[msgid_P_REFRESH_REQ] = {
            {"YIf", {{"MIdx", 2}, {"HeroID", 0}, {"MPower", 7}, {"MulEnc", multiple}, {"RefreshNum", 3}}}};
        hand::tap("Button_Refresh");
        return hand::waitFor([] { return touches::enabled() && hand::see("Multiple"); });
    };
    for (const int multiple : {1, 2, 5, 9, 0, 12, -3}) {
        SCOPED_TRACE(multiple);
        ASSERT_TRUE(refresh(multiple));
        EXPECT_EQ(hand::read("Panel_Monster/Label_Value"), "7");
        EXPECT_EQ(hand::see("Multiple")->shown() || multiple == 9, true);
        hand::wait(2);
    }
    ASSERT_TRUE(refresh(5));
    play_.world.answers[msgid_P_REFRESH_REQ] = {{"ErrCode", errcode::ygod_refresh_use_out}};
    hand::tap("Button_Refresh");
    hand::wait(1);
    EXPECT_TRUE(touches::enabled());
    EXPECT_TRUE(hand::shows("Multiple"));

    play_.world.answers[msgid_P_REFRESH_REQ] = {
        {"YIf", {{"MIdx", 2}, {"MPower", 7}, {"MulEnc", 3}, {"RefreshNum", 3}}}};
    hand::tap("Button_Refresh");
    ASSERT_TRUE(hand::waitFor([] { return !touches::enabled() && !SceneM::isNetLayerOpen(); }));
    SceneM::close<UIYGodController>();
    EXPECT_TRUE(touches::enabled());
    EXPECT_EQ(player["SoulTree"]["MIdx"].integer(), kEasyFoes);
}

TEST_F(SoulTreeTest, TheRestIsCountedFromTheReplyThatToldIt) {
    enter(19, waiting(kEasyFoes, 2, 400));
    timing::turn(100);
    hand::wait(0.5);  // not on the edge of a second
    EXPECT_EQ(hand::read("Label_CD"), "5:0");
    NetController::sendMsg(msgid_P_BUYREFRESH_REQ);
    hand::wait(1);
    EXPECT_EQ(hand::read("Label_CD"), "4:59");
    hand::tap("Button_Challenge");
    ASSERT_TRUE(agree(kResting));
    EXPECT_TRUE(hand::reads("Diamonds to skip the wait: 5. Go ahead?"));
    hand::tap("CancelBtn");
    EXPECT_EQ(asked(msgid_P_YGOD_BATTLE_REQ), 0);
    timing::turn(300);
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Panel_Phy"));
    EXPECT_FALSE(hand::shows("Button_Sub"));
}

TEST_F(SoulTreeTest, TheQuestionsWhetherToSkipTheRestCloseWithItsEnd) {
    enter(19);
    for (const char* button : {"Button_Sub", "Button_Challenge"}) {
        SCOPED_TRACE(button);
        player_->set("SoulTree", waiting(kEasyFoes, 2, 10));
        openTree();
        hand::tap(button);
        hand::wait(0.5);
        EXPECT_TRUE(hand::shows("SystemDlg/OkBtn"));
        hand::wait(10);
        EXPECT_FALSE(hand::shows("SystemDlg/OkBtn"));
    }
}

TEST_F(SoulTreeTest, MidnightChangesWhatTheOpenScreenShows) {
    constexpr int kDay = 24 * 3600, kBefore = 300;
    const timing::Date now = timing::date();
    timing::turn(kDay - (now.hour * 60 + now.minute) * 60 - now.second - kBefore);
    localworld::Player& player = enter(42, waiting(kEasyFoes, 2));
    kDeals.add(player, 4);
    openTree();
    EXPECT_EQ(hand::read("Label_Num"), "0");
    timing::turn(kBefore + 60);
    hand::wait(2);
    EXPECT_EQ(hand::read("Label_Num"), "5");
}

TEST_F(SoulTreeTest, NoVipLevelBuysFewerRefreshesThanNone) {
    localworld::Player& player = enter(42, waiting(kEasyFoes, 2));
    Daily{"TreePurchases"}.add(player);
    kDeals.add(player, 9);
    for (const int vip : {0, 1, 15}) {
        SCOPED_TRACE(vip);
        player.set("VipLevel", vip);
        localworld::tellTotals(player);
        openTree();
        hand::tap("Button_Add");
        EXPECT_TRUE(hand::waitFor([] { return hand::reads("Today: 1/10"); }, 2));
        EXPECT_EQ(YGodM::getYGodIf().CanBuyChalN, 9);
        hand::tap("UIPopupWin/CancelBtn");
    }
}

TEST_F(SoulTreeTest, AVictoryWhoseAnswerWasLostLeavesNoFoes) {
    localworld::Player& player = enter(42, waiting(kHardestFoes, 8, 0, 28));
    player.set("SoulTree", waiting(0, 0));
    NetController::askAgain();
    hand::wait(1);
    for (int i = 1; i <= 5; ++i) {
        EXPECT_TRUE(hand::shows(fmt::format("Image_Monster_{}/Unknown", i)));
        EXPECT_FALSE(hand::shows(fmt::format("Image_Monster_{}/Known", i)));
    }
    EXPECT_EQ(hand::read("Panel_Monster/Label_Value"), "？");
    EXPECT_TRUE(hand::shows("Image_QuestionMark"));
}

TEST_F(SoulTreeTest, OnlyWhoMayChooseIsAskedHowHardItShallBe) {
    enter(19);
    const auto match = [&](int level) {
        player_->set("Level", std::max(level, kOpensAt));
        for (const char* past : {"Daily", "SoulTree"}) player_->set(past, Value());
        PlayerM::setPlayLevel(level);
        openTree();
        hand::tap("Button_Match");
        hand::wait(0.5);
        return kDeals.count(*player_);
    };
    EXPECT_EQ(match(19), 1);
    for (const auto& [level, open] : {std::pair{20, 1}, {25, 2}, {55, 4}}) {
        SCOPED_TRACE(level);
        EXPECT_EQ(match(level), 0);
        for (int i = 1; i <= 4; ++i) EXPECT_EQ(hand::shows(fmt::format("Mode{}/Locked", i)), i > open);
        hand::tap(fmt::format("Mode{}/Button_Hardest", open));
        ASSERT_TRUE(revealed());
        EXPECT_EQ(YGodM::getyGodInstanceProp(YGodM::getYGodIf().MIdx)["LevelTypeID"].integer(), open);
    }
    NotificationCenter::postEvent(UnlockBuilding{.buildingID = 9});  // the tree has opened only now
    EXPECT_EQ(match(55), 1);
}

TEST_F(SoulTreeTest, TheLeaderHangsBehindHisPackAndNothingOfEarlierFoesStays) {
    enter(42, waiting(kHardestFoes, 8, 0, 28));
    EXPECT_TRUE(hand::shows("Image_Monster_5/Boss"));
    play_.world.answers[msgid_P_OPYGOD_REQ] = {
        {"YIf", {{"MIdx", 2}, {"HeroID", 0}, {"MPower", 25}, {"MulEnc", 1}, {"RefreshNum", 0}}},
        {"MyNum", 9},
        {"MyIf", Value::List{{{"HeroID", 7}, {"Star", 2000000000}}}}};
    NetController::sendMsg(msgid_P_OPYGOD_REQ);
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Image_Monster_4"));
    EXPECT_FALSE(hand::shows("Image_Monster_5"));
    EXPECT_TRUE(hand::shows("Image_Member_1"));
    EXPECT_FALSE(hand::shows("Image_Member_2"));
    EXPECT_TRUE(hand::shows("Button_Add"));

    play_.world.answers[msgid_P_OPYGOD_REQ] = Value::object({});  // a reply that says nothing
    NetController::sendMsg(msgid_P_OPYGOD_REQ);
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Image_Monster_4"));
}

TEST_F(SoulTreeTest, TheFormationOpensTheTreesOwnLineUp) {
    localworld::Player& player = enter(42, waiting(kEasyFoes, 2));
    player.lineups[3].heroes = {{2, player.heroes.begin()->first}};
    hand::tap("Button_Adjust");
    hand::wait(1);
    EXPECT_FALSE(SceneM::isOpen<UIYGodController>());
    EXPECT_EQ(asked(msgid_P_OPYGOD_SEMBTAB_REQ), 1);
    hand::tap("BackBtn");
    EXPECT_TRUE(hand::waitFor([] { return SceneM::isOpen<UIYGodController>(); }));
}

TEST_F(SoulTreeTest, FoesGrowWithThePlayerAndNeverByMuch) {
    constexpr int kHighestLevel = 60, kMostGrowth = 3;
    for (int difficulty = 1; difficulty <= 4; ++difficulty) {
        int before = 0;
        const int opensAt = YGodM::getLevelBaseProp(difficulty)["OpenLevel"].integer();
        for (int level = std::max(kOpensAt, opensAt); level <= kHighestLevel; ++level) {
            SCOPED_TRACE(fmt::format("difficulty {}, level {}", difficulty, level));
            const Value& group = DB::getTable("ygodinstanceprop").find([&](const Value& row) {
                return row["LevelTypeID"].integer() == difficulty && row["MaxPlayerLevel"].integer() >= level;
            });
            const int monster = group["Group1_FmtIdx1_MonsterID"].integer();
            const int now = DB::getTable("monsterprop")[monster]["Level"].integer();
            ASSERT_GT(now, 0);
            if (before > 0) {
                EXPECT_LE(now - before, kMostGrowth);
            }
            before = now;
        }
    }
}

TEST_F(SoulTreeTest, PricesFollowTheTables) {
    for (const auto& [seconds, diamonds] : {std::pair{0, 1}, {60, 1}, {61, 2}, {600, 10}, {6000, 10}})
        EXPECT_EQ(YGodM::getGoldByTime(seconds), diamonds) << seconds;
    for (const auto& [bought, diamonds] : {std::pair{-1, 0}, {0, 100}, {1, 100}, {2, 150}, {4, 200}, {9, 200}})
        EXPECT_EQ(YGodM::getGoldByRefreshNum(bought), diamonds) << bought;
}

TEST_F(SoulTreeTest, TheCityMarksTheTreeWhileAFightWaitsThere) {
    localworld::Player& player = enter(42);
    Value lost = waiting(kEasyFoes, 2);
    lost.set("Lost", true);
    struct Case {
        const char* what;
        Value tree;
        int deals, stamina;
        bool marked;
    };
    const Case cases[] = {{"a new day", {}, 0, 50, true},
                          {"too tired", {}, 0, 5, false},
                          {"foes wait", waiting(kEasyFoes, 2), 5, 50, true},
                          {"the team rests", waiting(kEasyFoes, 2, 100), 1, 50, false},
                          {"foes are beaten", waiting(0, 0), 5, 50, false},
                          {"others can come", waiting(0, 0), 4, 50, true},
                          {"foes were too strong", lost, 5, 50, false}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        player.set("Daily", Value());
        if (one.deals > 0) kDeals.add(player, one.deals);
        player.set("SoulTree", one.tree);
        player.addStamina(one.stamina - player.stamina());
        openTree();
        EXPECT_EQ(GameM::getIsTipsInfo(GameM::SoulTree), one.marked);
    }
}

TEST_F(SoulTreeTest, TheServerRefusesWhatTheScreenWouldNotAsk) {
    localworld::Player& player = enter(20, waiting(kEasyFoes, 2, 100));
    struct Case {
        int request;
        Value data;
        int error;
    };
    const Value fight{{"Type", 0}, {"AscType", 0}}, revival{{"Type", 1}, {"AscType", 1}};
    const Case cases[] = {{msgid_P_REFRESH_REQ, {{"TypeID", 2}}, errcode::team_level_not_enough},
                          {msgid_P_REFRESH_REQ, {{"TypeID", 0}}, errcode::param_err},
                          {msgid_P_REFRESH_REQ, {{"TypeID", 1}}, errcode::cd_not_enough},
                          {msgid_P_YGOD_BATTLE_REQ, fight, errcode::cd_not_enough},
                          {msgid_P_YGOD_BATTLE_REQ, revival, errcode::ygod_revive_use_out},
                          {msgid_P_YGOD_BATTLE_REQ, {{"Type", 1}, {"AscType", 9}}, errcode::param_err}};
    const double diamonds = player["Gold"].number();
    for (const Case& one : cases) {
        const localworld::Request request{one.request, one.data, play_.world};
        EXPECT_EQ(localworld::findHandler(one.request)(request, player)["ErrCode"].integer(), one.error);
    }
    EXPECT_EQ(player["Gold"].number(), diamonds);
    EXPECT_EQ(kDeals.count(player), 1);
}

TEST_F(SoulTreeTest, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    localworld::Player& player = enter(42);
    play_.world.answers[msgid_P_YGOD_BATTLE_REQ] = {{"ErrCode", errcode::not_enough_phy}};  // he never leaves the city
    BlindPlayer blind(player);
    blind.visits({MenuM::eMenu_YGod,
                  UIYGodController::kScreen.name,
                  [&]() -> std::string {
                      const int group = player["SoulTree"]["MIdx"].integer();
                      return YGodM::getYGodIf().MIdx == group ? "" : "other foes are shown";
                  },
                  {"Button_Refresh", "Button_Challenge", "Button_Sub", "OkBtn"}});
    EXPECT_EQ(blind.play(200), "");
}
