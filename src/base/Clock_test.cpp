#include "base/Clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

TEST(Clock, TellsTheDateWhereThePlayerIs) {
    const char* zone = std::getenv("TZ");
    std::string before = zone ? zone : "";
    setenv("TZ", "CST-8", 1);
    tzset();
    EXPECT_EQ(timing::date(1767196799), (timing::Date{2025, 12, 31, 23, 59, 59}));
    EXPECT_EQ(timing::date(1767196800).year, 2026);
    EXPECT_EQ(timing::date(1e300).year, 9999);
    EXPECT_EQ(timing::date(-5).year, 1970);
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}
