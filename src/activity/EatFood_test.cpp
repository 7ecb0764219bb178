#include "activity/tests/Centre.h"
#include "engine/Button.h"
#include "player/PlayerM.h"

#include <gtest/gtest.h>

namespace {

/// What each meal shows: its button or its state.
std::string meals() {
    std::string all;
    for (const char* meal : {"Image_a", "Image_b", "Image_c"}) {
        const Node& booth = *hand::see(meal);
        const auto& button = booth.get<Button>("button");
        all += !button.visible() ? booth.get<Label>("Label_making").text() : button.enabled() ? "eat" : "eaten";
        all += ' ';
    }
    return all;
}

}  // namespace

TEST(EatFood, EachMealIsServedAtItsTimeAndEatenOnce) {
    Playground play({}, "EN");
    play.enterAsVeteran(40, {{"Stamina", 0}});
    struct Time {
        int hour, minute;
        const char* meals;
        const char* eats = nullptr;
        const char* after = nullptr;
    };
    const Time times[] = {
        {8, 59, "Cooking Cooking Cooking "},
        {9, 0, "eat Cooking Cooking ", "Image_a", "eaten Cooking Cooking "},
        {10, 59, "eaten Cooking Cooking "},
        {12, 30, "eaten eat Cooking "},
        {14, 0, "eaten Tomorrow Cooking "},
        {19, 59, "eaten Tomorrow eat ", "Image_c", "eaten Tomorrow eaten "},
        {23, 59, "eaten Tomorrow eaten "},
        {0, 1, "Cooking Cooking Cooking "},
        {9, 30, "eat Cooking Cooking ", "Image_a", "eaten Cooking Cooking "},
    };
    for (const Time& time : times) {
        SCOPED_TRACE(testing::Message() << time.hour << ":" << time.minute);
        SceneM::close<ActivityMainController>();
        centre::waitUntil(time.hour, time.minute);
        centre::open("EatFood");
        EXPECT_EQ(meals(), time.meals);
        if (!time.eats) continue;
        const int stamina = PlayerM::getCurPhyStrength();
        hand::tap(std::string(time.eats) + "/button");
        hand::wait(0.5);
        // A point that comes by itself may come a moment earlier here than at the server.
        EXPECT_NEAR(PlayerM::getCurPhyStrength(), stamina + 60, 1);
        centre::closeReward();
        EXPECT_EQ(meals(), time.after);
    }
}
