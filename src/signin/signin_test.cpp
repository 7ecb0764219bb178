#include "base/Clock.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "engine/Touch.h"
#include "framework/SceneM.h"
#include "localworld/Handlers.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "signin/SignM.h"
#include "signin/UISignController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

constexpr int kDoubleDay = 6, kItsVip = 3;

Value::List days(int many) {
    Value::List all;
    for (int day = 1; day <= many; ++day) {
        const bool isDouble = day == kDoubleDay;
        all.push_back({{"ID", day},
                       {"EncType", 1},
                       {"EncNum", 50},
                       {"EncID", 0},
                       {"IsDiff", isDouble ? 1 : 0},
                       {"VipLv", isDouble ? kItsVip : 0}});
    }
    return all;
}

class SignInTest : public testing::Test {
protected:
    void enter(int vip) { player_ = &play_.enter({{"VipLevel", vip}}); }

    /// Opens the window with the month of that many signed days.
    void open(const Value& month) {
        SceneM::close<UISignController>();
        Value reply{{"ErrCode", 0}, {"SignDays", 31}, {"CurMonth", 12}, {"GoodIF", Value(days(31))}};
        for (const auto& [name, value] : month.entries()) reply.set(name, value);
        play_.world.answers[msgid_P_OP_SIGNIN_REQ] = reply;
        openAsItIs();
    }
    static void openAsItIs() {
        SceneM::open<UISignController>();
        hand::wait(1);
    }
    static std::string look(int day) {
        Node* cell = hand::see("Day" + std::to_string(day));
        if (!cell) return "missing";
        std::string seen = cell->get("Panel_Signed").visible() ? "signed" : "open";
        if (cell->get("Image_Geted").visible()) seen += " taken";
        if (cell->find("Glow")) seen += " waits";
        return seen;
    }

    Playground play_;
    localworld::Player* player_ = nullptr;
};

}  // namespace

TEST_F(SignInTest, EachDayShowsWhatCanBeDoneWithIt) {
    enter(1);
    struct Case {
        Value month;
        const char *fifth, *sixth, *seventh;
    };
    const auto month = [](int count, int current, int isSigned, int hasMakeUp = 0, int isMakeUp = 0) {
        return Value{{"GDayNum", count},
                     {"GSignNum", current},
                     {"IsSign", isSigned},
                     {"HasMakeUp", hasMakeUp},
                     {"IsMakeUp", isMakeUp}};
    };
    const Case cases[] = {{month(5, 6, 0), "signed taken", "open waits", "open"},
                          {month(5, 5, 1), "signed taken", "open", "open"},
                          {month(6, 6, 1), "signed taken", "signed", "open"},
                          {month(6, 6, 1, 1, 0), "signed taken", "signed waits", "open"},
                          {month(6, 6, 1, 1, 1), "signed taken", "signed taken", "open"},
                          {month(6, 7, 0), "signed taken", "signed taken", "open waits"},
                          {{{"GDayNum", 6}, {"IsSign", 1}}, "signed taken", "signed", "open"},
                          {{{"GDayNum", 6}}, "signed taken", "signed", "open"},
                          {month(2147483647, 2147483647, 0), "signed taken", "signed taken", "signed taken"},
                          {month(-2147483647, 0, 0), "open", "open", "open"},
                          {Value::object({}), "open", "open", "open"}};
    for (const Case& one : cases) {
        SCOPED_TRACE(&one - cases);
        open(one.month);
        EXPECT_EQ(look(5), one.fifth);
        EXPECT_EQ(look(6), one.sixth);
        EXPECT_EQ(look(7), one.seventh);
    }
    open({{"GDayNum", 3}, {"GoodIF", Value(days(4))}});  // fewer days came than were promised
    EXPECT_EQ(look(4), "open");
    EXPECT_EQ(look(5), "missing");
}

TEST_F(SignInTest, WithoutVipsNothingSpeaksOfASecondReward) {
    for (const bool vips : {true, false}) {
        play_.settings.set("OPEN_VIP", vips);
        enter(0);
        open({{"GDayNum", 0}, {"IsSign", 0}});
        EXPECT_EQ(hand::shows(fmt::format("Day{}/Label_ItemVipTip", kDoubleDay)), vips);
        const std::string rules = dynamic_cast<const Label&>(*hand::see("Panel_LookInfo")).text();
        EXPECT_EQ(rules.find("双倍") != std::string::npos, vips) << rules;
        EXPECT_EQ(rules.find("等级") != std::string::npos, vips) << rules;
    }
}

TEST_F(SignInTest, ASignedDayIsPaidAndCounted) {
    enter(0);
    openAsItIs();
    const int coins = PlayerM::getCoin(), gift = SignM::getRewardNumByIndex(1);
    EXPECT_EQ(look(1), "open waits");
    hand::tap("Day1");
    hand::wait(1);
    EXPECT_EQ(PlayerM::getCoin(), coins + gift);
    EXPECT_EQ(SignM::getGetDay(), 1);
    EXPECT_EQ(hand::read("Label_remainDay"), "30");
    EXPECT_EQ(look(1), "signed");  // a double day, whose second reward needs a VIP level
    EXPECT_TRUE(hand::shows("Panel_SignReward_2/Lock"));
    hand::tap("Button_VipOk");
    EXPECT_FALSE(hand::shows("Panel_VipReward"));

    SceneM::close<UISignController>();
    player_->set("VipLevel", 1);
    PlayerM::setVipLv(1);
    openAsItIs();
    EXPECT_EQ(look(1), "signed waits");
    hand::tap("Day1");
    hand::wait(1);
    EXPECT_EQ(PlayerM::getCoin(), coins + 2 * gift);
    EXPECT_EQ(SignM::getGetDay(), 1);  // the second reward is no new day
    EXPECT_TRUE(hand::shows("Panel_SignReward_1/Check"));
    hand::tap("Button_VipClose");
    EXPECT_EQ(look(1), "signed taken");
}

TEST_F(SignInTest, ARefusalLeavesTheDayAsItWas) {
    enter(0);
    openAsItIs();
    play_.world.answers[msgid_P_SIGNIN_REQ] = {{"ErrCode", errcode::sign_have_done}};
    hand::tap("Day1");
    hand::wait(1);
    EXPECT_EQ(look(1), "open waits");
    EXPECT_EQ(SignM::getGetDay(), 0);
    play_.world.answers[msgid_P_OP_SIGNIN_REQ] = {{"ErrCode", errcode::param_err}};
    SceneM::close<UISignController>();
    openAsItIs();
    EXPECT_EQ(look(1), "missing");
    EXPECT_EQ(SignM::getTotalDay(), 31);  // that of the last good reply
}

TEST_F(SignInTest, AFingerOnADayShowsWhatComesBesides) {
    enter(0);
    Value::List all = days(31);
    for (int more = 1; more <= 3; ++more) {
        const std::string slot = "EncResID" + std::to_string(more);
        all[3].set(slot, 2).set(slot + "Param1", 5);
    }
    open({{"GDayNum", 0}, {"GSignNum", 1}, {"IsSign", 0}, {"GoodIF", Value(all)}});
    EXPECT_EQ(SignM::getSignData(4).size(), 4u);
    const auto touch = [](int day, bool down) {
        const Vec2 at = hand::see("Day" + std::to_string(day))->toWorld({50, 50});
        down ? touches::begin(at) : touches::end(at);
    };
    touch(4, true);
    Node& tip = *hand::see("Image_rewardTip");
    EXPECT_TRUE(tip.visible());
    EXPECT_EQ(tip.children().size(), 3u);
    EXPECT_FALSE(tip.hit(hand::see("Day4")->toWorld({50, 50}))) << "the finger hides it";
    EXPECT_LE(tip.box().right(), 960);
    touch(4, false);
    EXPECT_FALSE(tip.visible());
    touch(5, true);
    EXPECT_FALSE(tip.visible());
    touch(5, false);
}

TEST_F(SignInTest, APlayerWhoDoesNotReadSignsEachDayOnce) {
    enter(3);
    MenuM::setOpener("Calendar", [](const Value&) { return SceneM::open<UISignController>() != nullptr; });
    const auto signedDays = [this] { return (*player_)["SignIn"]["count"].integer(); };
    BlindPlayer blind(*player_);
    blind.visits({"Calendar", UISignController::kScreen.name, [&]() -> std::string {
                      const int known = SignM::getGetDay().value_or(0), real = signedDays();
                      return known == real ? "" : fmt::format("{} days are signed, and {} are shown", real, known);
                  }});
    for (int day = 1; day <= 8; ++day) {
        SCOPED_TRACE(day);
        ASSERT_EQ(blind.playUntil([&] { return signedDays() == day ? "" : "sign the day"; }, 25), "");
        SceneM::close<UISignController>();
        BlindPlayer::sleep(86400);
    }
}

TEST_F(SignInTest, ASignWhoseAnswerGotLostIsShownAfterTheReconnection) {
    enter(3);
    openAsItIs();
    const int coins = PlayerM::getCoin(), gift = SignM::getRewardNumByIndex(1);
    ASSERT_TRUE(play_.loseAnswerTo("Day1"));
    EXPECT_EQ(look(1), "signed taken");
    EXPECT_EQ(SignM::getGetDay(), 1);
    EXPECT_EQ(PlayerM::getCoin(), coins + 2 * gift);
    EXPECT_EQ((*player_)["SignIn"]["count"].integer(), 1);
}

/// The calendar is asked for anew some seconds after midnight, so a player may be faster.
TEST_F(SignInTest, TheFirstSignOfANewMonthIsShownAsWhatItIs) {
    enter(0);
    const timing::Date today = timing::date();
    timing::turn((31 - today.day) * 86400 + (23 - today.hour) * 3600 + (59 - today.minute) * 60 + (50 - today.second));
    player_->set("SignIn", {{"last", (today.year * 100 + today.month) * 100 + 30}, {"count", 12}});
    openAsItIs();
    EXPECT_EQ(hand::read("Label_SignPer"), "12/31");
    timing::turn(11);
    hand::tap("Day13");
    hand::wait(1.5);
    EXPECT_EQ(hand::read("Label_SignPer"), "1/30");
    EXPECT_TRUE(hand::reads("第1次签到奖励："));
    hand::tap("Button_VipOk");
    EXPECT_EQ(look(1), "signed");
    EXPECT_EQ(look(13), "open");
}

TEST_F(SignInTest, ThePlayerKeepsHisPlaceInTheCalendar) {
    enter(0);
    openAsItIs();
    const auto& days = dynamic_cast<const ScrollView&>(*hand::see("ScrollView_Sign"));
    const Node& bar = *hand::see("ScrollView_slider");
    const float edge = -40;  // of the knob, which stands out over the end of the bar
    hand::drag(bar.toWorld({edge, 6}), bar.toWorld({edge + bar.size().width / 2, 6}));
    hand::wait(0.5);
    const float place = days.offset().y;
    EXPECT_NEAR(place, days.largestOffset().y / 2, 10);
    NetController::askAgain();
    hand::wait(0.5);
    EXPECT_EQ(days.offset().y, place);
}

TEST_F(SignInTest, ALogOutUnderTheStampLeavesNothingBehind) {
    enter(3);
    openAsItIs();
    hand::tap("Day1");
    hand::wait(0.3);  // the stamp is on its way, and touches wait for the reward
    EXPECT_FALSE(touches::enabled());
    NetController::above().logOut();
    ASSERT_TRUE(Playground::atLogIn());
    EXPECT_TRUE(hand::waitFor([] { return touches::enabled(); }));
    hand::tap("loginLoginBtn");
    ASSERT_TRUE(Playground::inGame());
    openAsItIs();
    EXPECT_EQ(look(1), "signed taken");
}
