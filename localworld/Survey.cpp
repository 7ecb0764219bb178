// Questionnaires: each is paid once, when its answers come.

#include "db/DB.h"
#include "localworld/Activity.h"
#include "localworld/Handlers.h"

#include <algorithm>
#include <functional>

namespace localworld {

namespace {

constexpr const char* kAnswers = "SurveyAnswers";  // the player's entry: his answers by the questions' ids

/// Whether an answer belongs to a question of that questionnaire, and names only choices that it has, each once and in
/// their order.
bool isAnswer(int survey, const Value& answer) {
    const Value& question = DB::getTable("activitysubjectprop").find("ID", answer["QuestionID"].integer());
    if (question.isNothing() || question["ActivityID"].integer() != survey) return false;
    const auto& choices = DB::getTable("activitysubjectdetailprop");
    const std::string letters = answer["Answer"].text();
    const bool inOrder = std::ranges::adjacent_find(letters, std::greater_equal<>()) == letters.end();
    if (!inOrder || (question["ChkFlag"].integer() == 0 && letters.size() > 1)) return false;
    return std::ranges::all_of(letters, [&](char letter) {
        return std::ranges::any_of(choices, [&](const Value& choice) {
            return choice["SubjectID"] == question["ID"] && choice["Idx"].integer() == letter - 'A' + 1;
        });
    });
}

}  // namespace

ACTIVITY(Activity::Survey, survey) {
    return {claims(player, item) > 0 ? ItemState::Claimed : ItemState::Claimable};
}

ANSWER(msgid_P_OPACTIVITYQUESTIONSUBMIT_REQ) {
    const Value& sent = request["QuestionQueue"];
    const int survey = sent["ActivityItemID"].integer();
    const Value::List& answers = sent["QuestionItem"].items();
    if (answers.empty() || !std::ranges::all_of(answers, [&](const Value& answer) { return isAnswer(survey, answer); }))
        return refusal(errcode::param_err);
    Value reply = claimItem(player, Activity::Survey, survey);
    if (reply["ErrCode"].integer() != 0) return reply;
    Value known = player[kAnswers];
    for (const Value& answer : answers)
        known.set(std::to_string(answer["QuestionID"].integer()), answer["Answer"].text());
    player.set(kAnswers, known);
    return reply;
}

}  // namespace localworld
