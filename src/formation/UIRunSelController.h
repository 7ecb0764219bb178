#pragma once

#include "formation/DMRune.h"
#include "formation/SideTabs.h"

/// Chooses the runes of a line-up out of those that the player has learnt. The way back saves them.
class UIRunSelController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIRune", "res/asset/common/json/uiRune.json", {.touch = true, .priority = -129, .z = 1000}};
    void onEnter() override;

    /// Closes the screen after the server has taken the runes.
    static void closePanel();
    /// A guide that points at a rune keeps the list from moving.
    void runeListTouchEnabled(bool enabled);

private:
    void screening(int tab);
    void showRune(Node& cell, const RuneRecord& rune);
    static void showChosen(Node& cell, int runeId);
    void upDateRuneConfigBar();
    void touchRune(int runeId);

    SideTabs tabs_;
};
