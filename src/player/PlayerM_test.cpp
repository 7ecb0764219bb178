#include "player/PlayerM.h"

#include "engine/Stage.h"
#include "framework/NotificationCenter.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/Me.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

Value entered() {
    return *Value::parse(R"({"ErrCode": 0, "PlayerID": 100007, "DispName": "Liora", "Level": 59, "Exp": 5, "Coin": 100,
        "Gold": 20, "Power": 300, "VipLevel": 2, "MHero": 7, "PSIf": {"CurPS": 137, "PRCD": 3}, "NIID": 12})");
}

/// A player in the game, with a connection but without scenes.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        play_.start();
        EXPECT_TRUE(hand::waitFor(Playground::atLogIn));
        NetController::connectServer("here", 1);
        hand::wait(0.1);
        const int account = play_.world.accounts.create("liora", "secret").value();
        NetController::sendMsg(
            msgid_P_ENTERGS_REQ,
            Value::object({{"UserID", account}, {"SID", play_.world.accounts.signOn(account)}, {"PlayerID", 0}}),
            false);
        hand::wait(0.1);  // his answer comes before the player of this test
        Me::init(entered());
        NotificationCenter::listen<UpdateRoleInfo>(listening_, [this] { ++news_; });
        NotificationCenter::listen<OnUpdatePlayerInfo>(listening_, [this] { ++news_; });
    }
    ~PlayerTest() override { Me::cleanup(); }

    int news(const std::function<void()>& change) {
        news_ = 0;
        change();
        return news_;
    }

    /// Lets the server send these news unasked.
    void push(std::initializer_list<Value::Entry> news) {
        const Value message = Value::object(news);
        play_.world.players.begin()->second.tell(msgid_P_RECHARGE_NTF,
                                                 message.has("ErrCode") ? message : Value(message).set("ErrCode", 0));
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
        hand::wait(0.1);
    }

    Playground play_;
    Owner listening_;
    int news_ = 0;
};

}  // namespace

TEST_F(PlayerTest, StaminaGrowsToItsMostAndStaysAboveIt) {
    const auto pass = [](int seconds) {
        for (; seconds > 0; --seconds) stage::frame(1);
        return PlayerM::getCurPhyStrength();
    };
    const int most = PlayerM::getMaxPhyStrength();
    EXPECT_EQ(most, 138);
    EXPECT_EQ(pass(2), 137);
    EXPECT_EQ(pass(1), 138);
    const int& countDown = PlayerM::getBaseData().phyStrengthCountDown;
    EXPECT_EQ(countDown, 360);
    EXPECT_EQ(news([&] { EXPECT_EQ(pass(360), 138); }), 2) << "the countdown starts anew, which screens show";
    EXPECT_EQ(countDown, 360);

    for (int seconds : {0, INT_MIN}) {
        PlayerM::setPhyStrength({{"CurPS", 150}, {"PRCD", seconds}});
        EXPECT_EQ(pass(1), 150);
        EXPECT_EQ(countDown, 360);
    }
    Me::cleanup();
    EXPECT_EQ(pass(1), 150);
    EXPECT_EQ(countDown, 360) << "the record can still be read, but its time stands still";
    Me::init(entered());
    Me::init(entered());
    EXPECT_EQ(pass(2), 137) << "time runs once, however often the player logs in";
}

TEST_F(PlayerTest, AnIdIsANumberBecauseItNamesAFile) {
    using namespace std::string_literals;
    for (const std::string& id : {"../../.profile"s, "../../.profile\0"s}) {
        Me::init(entered().set("PlayerID", id));
        EXPECT_EQ(PlayerM::getPlayerId(), "0");
    }
    Me::init(entered().set("PlayerID", "100008"));
    EXPECT_EQ(PlayerM::getPlayerId(), "100008");
}

TEST_F(PlayerTest, ScreensHearOfWhatChanged) {
    EXPECT_EQ(news([] { PlayerM::setCoin(7); }), 2);
    EXPECT_EQ(news([] { PlayerM::setCurPower(300); }), 0);
    EXPECT_EQ(news([] { PlayerM::setCurPower({}); }), 0);
    EXPECT_EQ(news([] { PlayerM::setPlayLevel(59); }), 0);
    EXPECT_EQ(news([] { PlayerM::setPlayLevel(0); }), 0);
    EXPECT_GT(PlayerM::getUpNeedExp(), 0);
    EXPECT_EQ(news([] { PlayerM::setPlayLevel(60); }), 2);
    EXPECT_EQ(PlayerM::getMaxPhyStrength(), 139);
    EXPECT_EQ(PlayerM::getUpNeedExp(), 0);
    EXPECT_EQ(play_.store->records().back()["methodName"].text(), "td_SetLevel");
    const std::pair<double, const char*> numbers[] = {{1000000, "1000000"}, {1000001, "1000K"}, {2345678, "2345K"}};
    for (const auto& [number, text] : numbers) EXPECT_EQ(PlayerM::getNumDsc(number), text);
}

TEST_F(PlayerTest, APurchaseChangesGemsAloneAndOtherNewsWhatTheyName) {
    push({{"Level", 0}, {"CurGold", 620}, {"VipLevel", 3}, {"CurCoin", 1}, {"Power", 1}});
    EXPECT_EQ(PlayerM::getGold(), 620);
    EXPECT_EQ(PlayerM::getVipLv(), 3);
    EXPECT_EQ(PlayerM::getCoin(), 100);
    push({{"Level", 60}, {"CurCoin", 90}});
    EXPECT_EQ(PlayerM::getPlayLevel(), 60);
    EXPECT_EQ(PlayerM::getCoin(), 90);
    EXPECT_EQ(PlayerM::getGold(), 620);
    EXPECT_EQ(PlayerM::getCurPower(), 300);
    push({{"ErrCode", 2}, {"Level", 0}, {"CurGold", 0}});
    EXPECT_EQ(PlayerM::getGold(), 620);
}

TEST_F(PlayerTest, ATotalThatAReplyLacksStays) {
    PlayerM::setSkillp(8);
    EXPECT_EQ(news([] { PlayerM::takeTotals({{"CurGold", 0}, {"PSIf", {{"CurPS", 9}}}}); }), 2);
    const Player& player = PlayerM::getBaseData();
    EXPECT_EQ((std::vector{player.coin, player.gold, player.skillP, player.power, player.phyStrength}),
              (std::vector{100, 0, 8, 300, 9}));
    PlayerM::takeTotals({{"CurCoin", 1}, {"CurSkillP", 2}, {"CurPower", 3}});
    EXPECT_EQ((std::vector{player.coin, player.gold, player.skillP, player.power, player.phyStrength}),
              (std::vector{1, 0, 2, 3, 9}));
}

TEST_F(PlayerTest, AReplyWithoutStaminaKeepsWhatHadNoRoomToGrow) {
    PlayerM::takeTotals({{"PSIf", {{"CurPS", PlayerM::getMaxPhyStrength()}, {"PRCD", 1}}}});
    stage::frame(1);
    PlayerM::takeTotals({{"CurCoin", 1}});
    PlayerM::setPlayLevel(60);
    PlayerM::growMissedStamina();
    EXPECT_EQ(PlayerM::getCurPhyStrength(), 139);
}

TEST_F(PlayerTest, GrantsBringNewTotals) {
    EncourageM::createEncourage(*Value::parse(R"([
        {"ID": 1, "Param1": 400, "CurValue": 500}, {"ID": 2, "Param1": 1, "CurValue": 0},
        {"ID": 4, "Param1": 2, "Param2": 20001}, {"ID": 4, "Param1": 3, "Param2": 20002},
        {"ID": 17, "Param1": 9}, {"ID": 3, "Param1": 50, "CurValue": 187},
        {"ID": 8, "Param1": 30, "Param2": 0, "Param3": 60, "CurValue": 35}, {"ID": 8, "Param1": 30, "Param2": 7}])"));
    EXPECT_EQ(PlayerM::getCoin(), 500);
    EXPECT_EQ(PlayerM::getGold(), 20);
    EXPECT_EQ(PlayerM::getCurPhyStrength(), 187);
    EXPECT_EQ(PlayerM::getPlayLevel(), 60);
    EXPECT_EQ(PlayerM::getExp(), 35);
    EXPECT_EQ(EncourageM::getEncourageInfo().size(), 8u);

    EncourageM::createEncourage(
        *Value::parse(R"([{"ID": 1, "Param1": 1}, {"ID": 3, "Param1": 1}, {"ID": 8, "Param1": 1, "Param2": 0}])"));
    EXPECT_EQ(PlayerM::getCoin(), 500);
    EXPECT_EQ(PlayerM::getCurPhyStrength(), 187);
    EXPECT_EQ(PlayerM::getExp(), 35);

    EncourageM::createEncourage({});
    EXPECT_EQ(EncourageM::getEncourageInfo().size(), 3u);
}
