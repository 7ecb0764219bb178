#pragma once

#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Layers.h"

/// The game's dialog, of which there is only one. Nothing behind it can be touched. `UISystemTips` opens it.
class MessageBox : public TouchLayer {
public:
    MessageBox();

    /// Shows a question and gives its number. While a dialog that stays is open, nothing changes and the number is 0.
    int ask(const std::string& text, std::function<void(bool)> answer, const UISystemTips::Dialog& dialog);
    /// Shows the last question again.
    void openAgain();
    /// Hides the dialog without an answer, unless it is one that stays.
    void close();
    int number() const { return number_; }

private:
    Button& addButton(std::string_view name, std::string_view picture, bool ok);
    void showTitle(const std::string& title);
    void showButtons(UISystemTips::Buttons buttons);
    void answer(bool ok);

    Sprite* box_;
    Sprite* usualTitle_;
    Label* title_;
    Label* text_;
    Button* ok_;
    Button* cancel_;
    std::function<void(bool)> answer_;
    bool stays_ = false;
    int number_ = 0, openings_ = 0;
};
