#include "base/Clock.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr double kDay = 86400;

class Activities : public testing::Test {
protected:
    Activities() : player_(world_.addPlayer(1)) {
        player_.set("Level", 20);
        timing::turn(0);
        while (timing::date().hour != 10) timing::turn(600);
    }
    ~Activities() override { timing::follow(); }

    int ask(int request, const Value& data = Value::object({})) {
        return findHandler(request)({request, data, world_}, player_)["ErrCode"].integer();
    }
    int claim(int queue, int item) {
        return ask(msgid_P_OPACTIVITYREWARD_REQ, {{"RewardQueueID", queue}, {"RewardItemID", item}});
    }

    World world_;
    Player& player_;
};

}  // namespace

TEST_F(Activities, OnlyPayWhatIsDue) {
    const std::tuple<int, int, int> claims[] = {
        {2, 1, 0},  // level 10
        {2, 1, errcode::activity_hasrewarded},
        {2, 3, errcode::activity_cantreward},  // level 30
        {3, 1, errcode::param_err},            // an item of another activity
        {3, 7, 0},                             // breakfast
        {3, 7, errcode::activity_hasrewarded},
        {3, 8, errcode::activity_cantreward},  // lunch, at ten o'clock
        {7, 10, errcode::param_err},           // a questionnaire without its answers
        {0, 0, errcode::param_err},
        {-1, 1, errcode::param_err},
    };
    const double diamonds = owned(player_, Kind::Gold);
    for (const auto& [queue, item, expected] : claims) EXPECT_EQ(claim(queue, item), expected) << queue << " " << item;
    EXPECT_EQ(owned(player_, Kind::Gold), diamonds + 50);
    timing::turn(kDay);
    EXPECT_EQ(claim(3, 7), 0);
    EXPECT_EQ(claim(2, 1), errcode::activity_hasrewarded);
    timing::turn(-kDay);  // the clock is set back
    EXPECT_EQ(claim(3, 7), errcode::activity_hasrewarded);
}

TEST_F(Activities, PayForAnswersThatTheQuestionsAllow) {
    constexpr int kSingle = 10, kSeveral = 11;
    const std::tuple<int, int, const char*, int> answers[] = {{kSingle, 1, "AB", errcode::param_err},
                                                              {kSingle, 1, "C", errcode::param_err},
                                                              {kSingle, 4, "A", errcode::param_err},
                                                              {kSeveral, 4, "AAAA", errcode::param_err},
                                                              {kSeveral, 4, "CA", errcode::param_err},
                                                              {kSeveral, 4, "ACF", 0},
                                                              {kSingle, 1, "", 0},
                                                              {kSingle, 1, "A", errcode::activity_hasrewarded}};
    for (const auto& [survey, question, letters, expected] : answers) {
        const Value item{{"QuestionID", question}, {"Answer", letters}};
        const Value sent{{"ActivityItemID", survey}, {"QuestionItem", Value::list({item})}};
        EXPECT_EQ(ask(msgid_P_OPACTIVITYQUESTIONSUBMIT_REQ, {{"QuestionQueue", sent}}), expected) << letters;
    }
}

TEST_F(Activities, ASetBackClockBringsNoSecondSignIn) {
    EXPECT_EQ(ask(msgid_P_SIGNINCONTINUE_REQ), 0);
    EXPECT_EQ(ask(msgid_P_SIGNINCONTINUE_REQ), errcode::sign_have_done);
    timing::turn(-2 * kDay);
    EXPECT_EQ(ask(msgid_P_SIGNINCONTINUE_REQ), errcode::sign_have_done);
    timing::turn(2 * kDay);
    EXPECT_EQ(ask(msgid_P_SIGNINCONTINUE_REQ), errcode::sign_have_done);
    for (int day = 2; day <= 7; ++day) {
        timing::turn(kDay);
        EXPECT_EQ(ask(msgid_P_SIGNINCONTINUE_REQ), 0) << day;
    }
    timing::turn(kDay);
    EXPECT_EQ(ask(msgid_P_SIGNINCONTINUE_REQ), errcode::activity_hasrewarded);
}
