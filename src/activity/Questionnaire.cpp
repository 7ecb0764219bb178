#include "activity/Questionnaire.h"

#include "activity/ActivityMgr.h"
#include "db/DB.h"
#include "framework/functions.h"

#include <algorithm>
#include <map>

bool Questionnaire::Question::isAnswered() const {
    return std::ranges::find(chosen, true) != chosen.end();
}

Questionnaire::Questionnaire(int itemId) : item_(itemId) {
    std::map<int, Question> pages;
    for (const Value& row : DB::getTable("activitysubjectprop")) {
        if (row["ActivityID"].integer() != itemId) continue;
        std::map<int, std::string> choices;
        for (const Value& choice : DB::getTable("activitysubjectdetailprop"))
            if (choice["SubjectID"] == row["ID"]) choices[choice["Idx"].integer()] = getDispText(choice, "Name");
        Question question{.ID = row["ID"].integer(),
                          .text = getDispText(row, "Name"),
                          .severalChoices = row["ChkFlag"].integer() == 1};
        for (const auto& [place, text] : choices) question.choices.push_back(text);
        question.chosen.resize(question.choices.size());
        pages[row["Idx"].integer()] = std::move(question);
    }
    for (auto& [page, question] : pages) questions_.push_back(std::move(question));
}

const Questionnaire::Question& Questionnaire::show(int page) {
    Question& question = questions_.at(static_cast<std::size_t>(page - 1));
    question.seen = true;
    return question;
}

void Questionnaire::choose(int page, std::size_t choice, bool chosen) {
    Question& question = questions_.at(static_cast<std::size_t>(page - 1));
    if (!question.severalChoices) std::fill(question.chosen.begin(), question.chosen.end(), false);
    question.chosen.at(choice) = chosen;
}

Value Questionnaire::answers() const {
    Value items = Value::list();
    for (const Question& question : questions_) {
        if (!question.seen) continue;
        std::string letters;
        for (std::size_t i = 0; i < question.chosen.size(); ++i)
            if (question.chosen[i]) letters += static_cast<char>('A' + i);
        items.push({{"QuestionID", question.ID}, {"Answer", letters}});
    }
    return {{"QuestionQueue",
             {{"QueueNum", items.size()},
              {"ActivityBaseID", ActivityQueue::Questionnaire},
              {"ActivityItemID", item_},
              {"QuestionItem", items}}}};
}
