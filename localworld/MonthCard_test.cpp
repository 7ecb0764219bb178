#include "base/Clock.h"
#include "localworld/Activity.h"
#include "localworld/Recharge.h"
#include "localworld/World.h"

#include <gtest/gtest.h>

using namespace localworld;

TEST(MonthCard, PaysOnThirtyDaysWhateverTheHour) {
    constexpr int kGift = 14, kDaily = 13;
    constexpr double kHour = 3600;
    World world;
    Player& player = world.addPlayer(1);
    const auto claim = [&](int item) { return claimItem(player, Activity::MonthCard, item)["EncInfo"].size(); };
    EXPECT_EQ(claim(kGift) + claim(kDaily), 0u);
    timing::turn(0);
    timing::turn((47 - timing::date().hour) % 24 * kHour);  // to the last hour of a day
    credit(player, *findProduct("BuyMonthCard"));
    std::size_t paid = 0;
    for (int day = 0; day < 33; ++day) {
        paid += claim(kDaily) + claim(kDaily);
        timing::turn(day % 2 == 0 ? 4 * kHour : 44 * kHour);  // to the next night, then to the evening after it
    }
    timing::follow();
    EXPECT_EQ(paid, 30u);
    EXPECT_EQ(claim(kGift), 1u);
    EXPECT_EQ(claim(kGift), 0u);
}
