#include "base/Clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

TEST(Clock, TellsTheDateWhereThePlayerIs) {
    const char* zone = std::getenv("TZ");
    const std::string before = zone ? zone : "";
    setenv("TZ", "CST-8", 1);
    tzset();
    EXPECT_EQ(timing::date(1767196799), (timing::Date{2025, 12, 31, 23, 59, 59}));
    EXPECT_EQ(timing::date(1767196800).year, 2026);
    EXPECT_EQ(timing::date(1e300).year, 9999);
    EXPECT_EQ(timing::date(-5).year, 1970);
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST(Clock, StandsAtADateUntilItIsTurned) {
    timing::stopAt({2026, 5, 6, 10, 0, 0});
    const double before = timing::now();
    timing::turn(90);
    EXPECT_EQ(timing::date(), (timing::Date{2026, 5, 6, 10, 1, 30}));
    EXPECT_EQ(timing::now(), before + 90);
    timing::follow();
    EXPECT_NEAR(timing::now(), before + 90, 30) << "it goes on from where it stood";
    EXPECT_EQ(timing::date().day, 6);
}
