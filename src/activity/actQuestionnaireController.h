#pragma once

#include "activity/Questionnaire.h"
#include "framework/Behavior.h"

/// The page of the questionnaires. It shows one question at a time, and thanks for the answers.
class actQuestionnaireController : public Behavior {
public:
    void onEnter() override;

private:
    void begin();
    void createQuestion(int page);
    void showChoices(const Questionnaire::Question& question);
    void choose(std::size_t choice);
    void showChosen();
    void turn(int pages);
    /// Shows the questions, or thanks for the answers.
    void showQuestions(bool shown);

    Questionnaire questionnaire_;
    int item_ = 0;  // of the activity
    int page_ = 1;
};
