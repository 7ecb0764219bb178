#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr double kDay = 86400;

class SignIn : public testing::Test {
protected:
    SignIn() : player_(world_.addPlayer(1)) {
        player_.set("Level", 10);
        timing::turn(0);
        while (timing::date().hour != 12) timing::turn(3600);
        while (timing::date().day != 1) timing::turn(kDay);
    }
    ~SignIn() override { timing::follow(); }

    Value ask(int request) {
        const Value nothing = Value::object({});
        return findHandler(request)({request, nothing, world_}, player_);
    }
    bool sign() { return ask(msgid_P_SIGNIN_REQ)["ErrCode"].integer() == 0; }
    Value calendar() { return ask(msgid_P_OP_SIGNIN_REQ); }

    World world_;
    Player& player_;
};

}  // namespace

TEST_F(SignIn, EachDayOfAYearPaysOnce) {
    for (int i = 0; i < 400; ++i) {
        const timing::Date date = timing::date();
        SCOPED_TRACE(testing::Message() << date.year << "-" << date.month << "-" << date.day);
        const Value before = calendar();
        ASSERT_EQ(before["CurMonth"].integer(), date.month);
        ASSERT_EQ(before["GDayNum"].integer(), date.day - 1);
        ASSERT_EQ(before["IsSign"].integer(), 0);
        const Value& day = before["GoodIF"][date.day - 1];
        const Kind kind{day["EncType"].integer()};
        const double had = owned(player_, kind, day["EncID"].integer());
        ASSERT_TRUE(sign());
        ASSERT_GE(owned(player_, kind, day["EncID"].integer()), had + day["EncNum"].integer());
        const Value gone = player_["Coin"];
        ASSERT_FALSE(sign());
        ASSERT_EQ(player_["Coin"], gone);
        const Value after = calendar();
        ASSERT_EQ(after["IsSign"].integer(), 1);
        timing::turn(kDay);
        ASSERT_EQ(after["GDayNum"] == after["SignDays"], timing::date().day == 1) << "a month can be signed whole";
    }
}

TEST_F(SignIn, AMissedDayComesLaterAndASetBackClockBringsNothing) {
    ASSERT_TRUE(sign());
    timing::turn(3 * kDay);
    EXPECT_EQ(calendar()["GSignNum"].integer(), 2);
    ASSERT_TRUE(sign());
    for (const double back : {1, 2, 40}) {
        timing::turn(-back * kDay);
        EXPECT_EQ(calendar()["IsSign"].integer(), 1);
        EXPECT_EQ(calendar()["GDayNum"].integer(), 2);
        EXPECT_FALSE(sign());
        timing::turn(back * kDay);
    }
}

TEST_F(SignIn, TheSecondRewardOfADoubleDayWaitsForTheVipLevelUntilMidnight) {
    const auto makeUp = [&] {
        const Value now = calendar();
        return std::pair(now["HasMakeUp"].integer(), now["IsMakeUp"].integer());
    };
    const int coins = calendar()["GoodIF"][0]["EncNum"].integer();  // of the first day, a double one from VIP 1
    const double had = player_["Coin"].number();
    ASSERT_TRUE(sign());
    EXPECT_EQ(player_["Coin"].number(), had + coins);
    EXPECT_EQ(makeUp(), std::pair(0, 0));
    EXPECT_FALSE(sign());
    player_.set("VipLevel", 1);
    EXPECT_EQ(makeUp(), std::pair(1, 0));
    EXPECT_TRUE(sign());
    EXPECT_EQ(player_["Coin"].number(), had + 2 * coins);
    EXPECT_EQ(makeUp(), std::pair(1, 1));
    EXPECT_EQ(calendar()["GDayNum"].integer(), 1);
    EXPECT_FALSE(sign());
    timing::turn(kDay);
    EXPECT_EQ(makeUp(), std::pair(0, 0));
}
