#include "activity/tests/Centre.h"
#include "localworld/Recharge.h"
#include "localworld/Tasks.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "recharge/RechargM.h"

#include <gtest/gtest.h>

namespace {

class MonthCard : public testing::Test {
protected:
    /// Gives how many diamonds a button brings, or nothing when it can't be tapped.
    int claim(const char* button) {
        const int before = player["Gold"].integer();
        if (!hand::see(button) || !hand::shows(button) || !hand::see(button)->enabled()) return 0;
        hand::tap(button);
        hand::wait(0.5);
        centre::closeReward();
        EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
        return player["Gold"].integer() - before;
    }
    /// The page and the list of tasks tell the same number.
    void expectDaysLeft(int days) const {
        EXPECT_EQ(hand::read("DayLeft_Label"), fmt::format("还剩{}天", days));
        for (const Value& task : localworld::tasksOf(player).items()) {
            if (task.has("LastNum")) EXPECT_EQ(task["LastNum"].integer(), days);
        }
    }
    static void pay() {
        ASSERT_TRUE(hand::waitFor([] { return hand::see("PayBtn"); }));
        hand::tap("PayBtn");
        hand::wait(1);
    }

    Playground play;
    localworld::Player& player = play.enter();
};

}  // namespace

TEST_F(MonthCard, ThePurchaseOpensBothGiftsOfThePage) {
    centre::open("MonthCard");
    EXPECT_FALSE(hand::shows("DailyGet_Btn"));
    EXPECT_FALSE(hand::shows("DayLeft_Label"));
    RechargM::buy("60diamond");  // another product changes nothing here
    pay();
    EXPECT_TRUE(hand::shows("BuyCard_Btn"));

    hand::tap("BuyCard_Btn");
    pay();
    expectDaysLeft(30);
    play.world.answers[msgid_P_OPACTIVITYREWARD_REQ] = {{"ErrCode", errcode::server_busy}};
    EXPECT_EQ(claim("DailyGet_Btn"), 0);
    play.world.answers.clear();
    EXPECT_EQ(claim("DailyGet_Btn"), 500);
    expectDaysLeft(29);
    EXPECT_EQ(claim("GetCard_Btn"), 1500);
    EXPECT_EQ(claim("GetCard_Btn") + claim("DailyGet_Btn"), 0);

    RechargM::buy(RechargM::kMonthCard);  // a second card adds its days, but no second today
    pay();
    expectDaysLeft(59);
    EXPECT_EQ(claim("DailyGet_Btn"), 0);
    EXPECT_EQ(claim("GetCard_Btn"), 1500);
    centre::open("MonthCard");
    expectDaysLeft(59);
}

TEST_F(MonthCard, MidnightBringsTheNextDay) {
    centre::waitUntil(23, 50);
    localworld::credit(player, *localworld::findProduct(RechargM::kMonthCard));
    for (const int left : {29, 28}) {
        centre::open("MonthCard");
        EXPECT_EQ(claim("DailyGet_Btn"), 500);
        centre::open("MonthCard");
        EXPECT_EQ(claim("DailyGet_Btn"), 0);
        expectDaysLeft(left);
        centre::waitUntil(0, 10);
    }
}
