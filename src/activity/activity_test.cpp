#include "activity/tests/Centre.h"

#include <gtest/gtest.h>

TEST(Activity, OpensFromTheCity) {
    Playground play;
    play.enterAsVeteran(40);
    hand::tap("Events");
    hand::wait(1);
    EXPECT_TRUE(SceneM::isOpen<ActivityMainController>());
}
