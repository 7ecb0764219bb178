#include "base/Chance.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"
#include "uikit/PopWinM.h"

#include <gtest/gtest.h>

namespace {

class PurchaseTest : public testing::Test {
protected:
    PurchaseTest() : play_({}, "EN") {}

    localworld::Player& enter(int diamonds, int vip = 1) {
        localworld::Player& player = play_.enter({{"Coin", 100}, {"Gold", diamonds}, {"VipLevel", vip}});
        play_.servers.first.watch = [this](int id, const Value& request) {
            asked_[id]++;
            said_[id] = request;
        };
        return player;
    }
    static void open(PopWinM::PopupType type) {
        PopWinM::open(type);
        hand::wait(0.1);
    }

    Playground play_;
    std::map<int, int> asked_;
    std::map<int, Value> said_;
};

}  // namespace

TEST_F(PurchaseTest, EachPurchaseOfADayCostsMoreUntilTheLimitIsReached) {
    localworld::Player& player = enter(1000);
    const int prices[] = {10, 20};
    for (const int price : prices) {
        open(PopWinM::BuyGold);
        EXPECT_TRUE(hand::reads(fmt::format(" {} ", price)));
        const double diamonds = player["Gold"].number();
        hand::tap("GoToBtn");
        hand::wait(0.1);
        EXPECT_EQ(player["Gold"].number(), diamonds - price);
        EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
        EXPECT_EQ(PlayerM::getCoin(), player["Coin"].integer());
        EXPECT_FALSE(hand::see("UIPopupWin"));
    }
    PopWinM::JudgeMoney(errcode::coin_not_enough);
    hand::wait(2);
    for (int taps = 0; taps < 2; ++taps) hand::tap("GoToBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::reads(getTips("max_buy_times", {getTips("onlygold")})));
    EXPECT_EQ(asked_[msgid_D_BUYGOLDCOIN_REQ], 2);
    hand::tap("GoToBtn");
    EXPECT_FALSE(hand::see("UIPopupWin"));
}

TEST_F(PurchaseTest, WhoIsLuckyHearsHowManyTimesTheCoinsHeGot) {
    enter(10000, 12);
    chance::seed(7);
    bool wasLucky = false;
    for (int i = 0; i < 20 && !wasLucky; ++i) {
        open(PopWinM::BuyGold);
        hand::tap("GoToBtn");
        hand::wait(0.5);
        wasLucky = hand::reads("Crit X 3");
        hand::wait(4);
    }
    EXPECT_TRUE(wasLucky);
}

TEST_F(PurchaseTest, OnlyARequestForCoinsNamesThePlayer) {
    enter(1000);
    for (const auto type : {PopWinM::BuyGold, PopWinM::BuyStrength}) {
        open(type);
        hand::tap("GoToBtn");
        hand::wait(0.1);
    }
    EXPECT_TRUE(said_[msgid_D_BUYGOLDCOIN_REQ].has("PlayerID"));
    EXPECT_EQ(said_[msgid_P_BUYPHY_REQ], Value::object({}));
}

TEST_F(PurchaseTest, WhoLacksDiamondsForItIsToldWhatForAndOfferedDiamonds) {
    enter(5);
    open(PopWinM::BuyStrength);
    const int stamina = PlayerM::getCurPhyStrength();
    hand::tap("GoToBtn");
    hand::wait(0.1);
    EXPECT_TRUE(hand::reads("Not enough diamonds to buy stamina, top up now?"));
    EXPECT_EQ(PlayerM::getCurPhyStrength(), stamina);
    EXPECT_EQ(PlayerM::getGold(), 5);
}

TEST_F(PurchaseTest, WhenTheAnswerGetsLostThePlayerHasPaidOnceAndSeesItAfterwards) {
    localworld::Player& player = enter(1000);
    open(PopWinM::BuyStrength);
    play_.servers.first.faults.drop = true;
    hand::tap("GoToBtn");
    hand::wait(0.1);
    EXPECT_FALSE(hand::see("GoToBtn")->enabled());
    play_.servers.first.faults.drop = false;
    play_.servers.first.cutAll();
    hand::waitFor([] { return NetController::isConnect(); });
    hand::wait(3);
    EXPECT_EQ(asked_[msgid_P_BUYPHY_REQ], 1);
    EXPECT_EQ(player["Gold"].number(), 950);
    EXPECT_EQ(PlayerM::getGold(), 950);
    EXPECT_FALSE(hand::see("UIPopupWin")) << "a new one asks for the price anew";
}

TEST_F(PurchaseTest, OnlyWhatTheServerRefusesForMoneyOpensAPurchase) {
    enter(1000);
    const std::pair<int, const char*> cases[] = {{errcode::gold_not_enough, "refresh, top up now?"},
                                                 {errcode::coin_not_enough, "Not enough coins to refresh,"},
                                                 {errcode::bag_full, nullptr}};
    for (const auto& [errCode, text] : cases) {
        PopWinM::JudgeMoneyFor(errCode, getTips("refresh"));
        hand::wait(0.1);
        EXPECT_EQ(hand::see("UIPopupWin") != nullptr, text != nullptr) << errCode;
        EXPECT_TRUE(hand::reads(text ? text : getTips(errCode))) << errCode;
        if (text) hand::tap("CancelBtn");
    }
}

TEST_F(PurchaseTest, WhoTapsOnWhenHeRunsShortBuysNothing) {
    enter(1000);
    play_.servers.first.faults.delay = 2;  // the price comes late
    PopWinM::JudgeMoney(errcode::coin_not_enough);
    const Vec2 finger = hand::see("GoToBtn")->worldPosition();
    for (int taps = 0; taps < 8; ++taps) {
        hand::tap(finger);
        hand::wait(0.4);
    }
    EXPECT_EQ(asked_[msgid_D_BUYGOLDCOIN_REQ], 0);
    hand::wait(1);
    hand::tap(finger);
    EXPECT_EQ(asked_[msgid_D_BUYGOLDCOIN_REQ], 1) << "he means it";
}

TEST_F(PurchaseTest, RefreshesOfTheSoulTreeAreSoldByWhatItsRoomTells) {
    enter(1000, 0);
    PopWinM::above().refreshes = [] {
        return PopWinM::RoomsAbove::Refreshes{
            .left = 7, .perPurchase = 1, .price = [](int bought) { return 10 * bought; }};
    };
    open(PopWinM::BuyRefresh);
    EXPECT_TRUE(hand::reads("Today: 3/10") && hand::reads(" 30 ") && hand::reads("1 more refresh?"));
    play_.world.answers[msgid_P_BUYREFRESH_REQ] = {{"ErrCode", errcode::too_fast}};
    hand::tap("GoToBtn");
    hand::wait(0.1);
    EXPECT_EQ(asked_[msgid_P_BUYREFRESH_REQ], 1);
    EXPECT_TRUE(hand::see("GoToBtn")->enabled());
    play_.world.answers[msgid_P_BUYREFRESH_REQ] = {{"RefreshNum", 5}};
    hand::tap("GoToBtn");
    hand::wait(0.1);
    EXPECT_FALSE(hand::see("UIPopupWin"));
    EXPECT_TRUE(hand::reads(getTips("get_refush_times", {5})));
    PopWinM::above() = {};
}
