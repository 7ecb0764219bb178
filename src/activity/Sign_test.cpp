#include "activity/tests/Centre.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "uikit/MarkM.h"

#include <gtest/gtest.h>

namespace {

Value days(int many) {
    Value all = Value::list();
    for (int day = 1; day <= many; ++day) all.push({{"EncType", 1}, {"EncNum", 100 * day}});
    return all;
}

class SevenDays : public testing::Test {
protected:
    void openWith(const Value& data) {
        play_.world.answers[msgid_P_OP_SIGNINCONTINUE_REQ] = data;
        centre::open("Sign");
    }
    /// What each step shows: "x" signed, "?" waiting for a tap, "." later, " " not there.
    static std::string steps() {
        std::string all;
        for (int day = 1; day <= 7; ++day) {
            const Node& step = *hand::see("Panel_item_" + std::to_string(day));
            const bool waits = step.get("Flash").visible();
            EXPECT_TRUE(!step.visible() || waits == step.touchable());
            all += !step.visible() ? ' ' : step.get("Image_itemget").visible() ? 'x' : waits ? '?' : '.';
        }
        return all;
    }

    Playground play_;
};

}  // namespace

TEST_F(SevenDays, EachStepShowsWhatCanBeDone) {
    play_.enterAsVeteran(40);
    struct Case {
        Value data;
        const char* steps;
        bool dot;
        const char* prize;
    };
    const Case cases[] = {
        {{{"GDayNum", 0}, {"IsSign", 0}, {"GoodIF", days(7)}}, "?......", true, "700 金币"},
        {{{"GDayNum", 3}, {"IsSign", 1}, {"GoodIF", days(9)}}, "xxx....", false, "700 金币"},
        {{{"GDayNum", 7}, {"IsSign", 0}, {"GoodIF", days(7)}}, "xxxxxxx", false, "700 金币"},
        {{{"GDayNum", 2}, {"IsSign", 0}, {"GoodIF", days(4)}}, "xx?.   ", true, "400 金币"},
        {{{"GDayNum", 1}, {"IsSign", 0}, {"GoodIF", days(7)}, {"HeroID", 40}, {"HeroStar", 3}}, "x?.....", true, "3星"},
        {{{"GDayNum", 1}, {"IsSign", 0}, {"GoodIF", days(7)}, {"HeroID", 40}, {"HeroSoul", 80}},
         "x?.....",
         true,
         "80个"},
        {{{"ErrCode", 1}, {"GDayNum", 1}, {"IsSign", 0}, {"GoodIF", days(7)}}, "x?.....", true, "700 金币"},
        {{{"GDayNum", -5}, {"IsSign", 0}}, "       ", false, ""}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.data.json());
        openWith(one.data);
        EXPECT_EQ(steps(), one.steps);
        EXPECT_EQ(MarkM::hasShowExclamation(*hand::see("FlagSign")), one.dot);
        EXPECT_EQ(hand::shows("Panel_prize"), *one.prize != 0);
        const std::string told = hand::read("Label_prize");
        EXPECT_NE(told.find(one.prize), std::string::npos) << told;
    }
}

TEST_F(SevenDays, AWeekPaysEachDayOnce) {
    localworld::Player& player = play_.enterAsVeteran(40);
    centre::waitUntil(23, 0);
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        centre::open("Sign");
        const std::string before = steps();
        ASSERT_EQ(before.find('?'), static_cast<std::size_t>(day - 1));
        const int diamonds = PlayerM::getGold();
        hand::tap("Panel_item_" + std::to_string(day));
        hand::wait(0.5);
        EXPECT_EQ(PlayerM::getGold() - diamonds, day == 1 ? 2000 : 0);
        EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
        centre::closeReward();
        EXPECT_FALSE(MarkM::hasShowExclamation(*hand::see("FlagSign")));
        EXPECT_EQ(steps().find('?'), std::string::npos);
        centre::open("Sign");
        EXPECT_EQ(steps().find('?'), std::string::npos);
        SceneM::close<ActivityMainController>();
        BlindPlayer::sleep(day == 4 ? 3 * 86400 : 3600 * 23);  // across midnight, and once three days are missed
    }
    centre::open("LevelUp");
    EXPECT_FALSE(hand::see("FlagSign"));
}

TEST_F(SevenDays, ARefusedDayCanBeTappedAgain) {
    play_.enterAsVeteran(40);
    centre::open("Sign");
    play_.world.answers[msgid_P_SIGNINCONTINUE_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("Panel_item_1");
    hand::wait(0.5);
    EXPECT_EQ(steps(), "?......");
    EXPECT_FALSE(hand::shows("Reward_Panel"));
}
