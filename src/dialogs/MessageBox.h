#pragma once

#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Layers.h"

/// The one dialog of the game, over everything else. Nothing behind it can be touched.
class MessageBox : public TouchLayer {
public:
    MessageBox();

    /// The dialog's number; 0 when one that stays isn't answered yet.
    int ask(const std::string& text, std::function<void(bool)> answer, const UISystemTips::Dialog& dialog);
    void openAgain();
    /// One that stays, stays.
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
