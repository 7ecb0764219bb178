#include "activity/tests/Centre.h"
#include "dialogs/UISystemTips.h"
#include "engine/EditBox.h"
#include "framework/functions.h"
#include "localworld/Handlers.h"
#include "player/PlayerM.h"

#include <gtest/gtest.h>

TEST(GiftCode, IsTradedOnce) {
    Playground play;
    play.enterAsVeteran(40);
    centre::open("Code");
    const int coins = PlayerM::getCoin();
    const auto redeem = [](const char* code) {
        static_cast<EditBox*>(hand::see("input_bg"))->setText("");
        if (*code) hand::type("input_bg", code);
        hand::tap("code_btn");
        hand::wait(0.5);
    };
    const std::pair<const char*, const char*> refused[] = {
        {"nonsense", "act_code_not_exist"}, {"Harvest", "act_code_out_time"}, {"' OR 1=1", "act_code_not_exist"}};
    for (const auto& [code, tip] : refused) {
        redeem(code);
        EXPECT_TRUE(hand::reads(getTips(tip))) << code;
        EXPECT_FALSE(hand::shows("Reward_Panel"));
        hand::wait(4);
    }
    redeem("");
    redeem("StarlightXYZ");  // the box takes ten characters
    EXPECT_EQ(hand::read("input_bg"), "StarlightX");
    redeem(" Starlight");
    EXPECT_TRUE(hand::shows("Reward_Panel"));
    EXPECT_EQ(PlayerM::getCoin(), coins + 20000);
    EXPECT_FALSE(hand::see("input_bg")->enabled());
    centre::closeReward();
    EXPECT_TRUE(hand::see("input_bg")->enabled());
    redeem("STARLIGHT");
    EXPECT_TRUE(hand::reads(getTips("act_code_already_use")));
    EXPECT_EQ(PlayerM::getCoin(), coins + 20000);
}
