#pragma once

#include "base/Value.h"

#include <string>
#include <vector>

/// The questions of a questionnaire, and what the player has answered so far.
class Questionnaire {
public:
    struct Question {
        int ID = 0;
        std::string text;
        bool severalChoices = false;
        std::vector<std::string> choices = {};
        std::vector<bool> chosen = {};  // one for each choice
        bool seen = false;

        bool isAnswered() const;
    };

    Questionnaire() = default;
    /// Reads the questions from the tables, by the item of the activity that pays for the answers.
    explicit Questionnaire(int itemId);

    int pages() const { return static_cast<int>(questions_.size()); }
    /// Gives the question of a page, from 1, and remembers that the player has seen it.
    const Question& show(int page);
    /// Chooses a choice of a page, from 0, or takes the choice back. A question may allow only one.
    void choose(int page, std::size_t choice, bool chosen);
    /// The request that sends the answers to all questions that the player has seen.
    Value answers() const;

private:
    int item_ = 0;
    std::vector<Question> questions_;
};
