#include "base/Countdown.h"

#include <gtest/gtest.h>

TEST(Countdown, EndsWithTheFrameThatCompletesItsLastSecond) {
    timing::turn(1.0 / 3);
    const Countdown wait(3);
    EXPECT_EQ(wait.left(), 3);
    for (int frame = 0; frame < 179; ++frame) timing::turn(1.0 / 60);
    EXPECT_EQ(wait.left(), 1);
    timing::turn(1.0 / 60);
    EXPECT_FALSE(wait.running());
    timing::follow();
}
