#include "activity/Questionnaire.h"

#include "activity/ActivityMgr.h"
#include "activity/tests/Centre.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"

#include <gtest/gtest.h>

namespace {

constexpr int kSingle = 10, kMultiple = 11;

std::string answers(const Questionnaire& questionnaire) {
    std::string all;
    for (const Value& item : questionnaire.answers()["QuestionQueue"]["QuestionItem"].items())
        all += item["Answer"].text() + ";";
    return all;
}

}  // namespace

TEST(Questionnaires, AnswersAreTheLettersOfTheChoices) {
    struct Case {
        int item;
        std::vector<std::pair<std::size_t, bool>> taps;  // on the first page
        const char* answers;
    };
    for (const Case& now : {Case{kSingle, {{0, true}, {1, true}}, "B;"}, Case{kSingle, {{1, true}, {1, false}}, ";"},
                            Case{kMultiple, {{2, true}, {0, true}, {5, true}, {5, false}}, "AC;"}}) {
        Questionnaire questionnaire(now.item);
        EXPECT_EQ(answers(questionnaire), "");  // nothing was seen yet
        questionnaire.show(1);
        for (const auto& [choice, chosen] : now.taps) questionnaire.choose(1, choice, chosen);
        EXPECT_EQ(answers(questionnaire), now.answers);
    }
    EXPECT_EQ(Questionnaire(1).pages(), 0);
}

TEST(Questionnaires, BothAreAnsweredAndPaidOneAfterTheOther) {
    Playground play({}, "EN");
    localworld::Player& player = play.enter({{"Gold", 0}});
    centre::open("Questionnaire");
    EXPECT_TRUE(hand::reads("B. Female"));
    hand::tap("Btn_Right");
    EXPECT_TRUE(hand::reads("Please answer this page first"));
    for (int page = 1; page < 3; ++page) {
        EXPECT_FALSE(hand::shows("Btn_submit"));
        hand::tap("Choice2");
        hand::tap("Btn_Right");
    }
    hand::tap("Choice1");
    hand::tap("Btn_Left");
    EXPECT_FALSE(hand::shows("Btn_submit"));
    hand::tap("Btn_Right");

    play.world.answers[msgid_P_OPACTIVITYQUESTIONSUBMIT_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("Btn_submit");
    hand::wait(0.5);
    play.world.answers.clear();
    EXPECT_TRUE(hand::tap("Btn_submit"));  // the answers are still there
    hand::wait(0.5);
    centre::closeReward();
    EXPECT_TRUE(hand::shows("thanksLabel"));
    EXPECT_EQ(PlayerM::getGold(), 50);
    EXPECT_EQ(player["SurveyAnswers"], Value({{"1", "B"}, {"2", "B"}, {"3", "A"}}));

    centre::open("Questionnaire");
    hand::tap("Choice1");
    hand::tap("Choice3");
    hand::tap("Btn_Right");
    hand::tap("Btn_submit");
    hand::wait(0.5);
    centre::closeReward();
    EXPECT_EQ(PlayerM::getGold(), 150);
    EXPECT_EQ(player["SurveyAnswers"]["4"].text(), "AC");
    centre::open("LevelUp");
    EXPECT_FALSE(hand::see("FlagQuestionnaire"));
}
