#pragma once

#include "framework/Behavior.h"

/// The menu in the lower right corner. Its button unfolds a column of buttons that lead to the player's own things.
class UIMainMenuController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIMainMenu", "res/asset/common/atlas/uimenu/MainMenu.json"};
    void onAwake() override;
    void onEnter() override;

    bool isOpen() const { return open_; }
    void changeMenu();

private:
    void onMenuButton();
    void onEntry(const std::string& name);
    void refreshMenuTip();
    /// Marks the friends until the player looks at them, also over the end of the program.
    void tellOfMessages();
    void showPrompt(const std::string& name, bool shown);
    /// Folded, the menu button wears a dot when any of its buttons does.
    void UpdateMenuRightExclamation();

    bool open_ = false;
    bool guided_ = false;  // a guide waits for one of the buttons
};
