#pragma once

#include "formation/DMRuneTree.h"
#include "formation/SideTabs.h"

/// The four rune trees. Here the player spends talent points on his runes.
class UIRunTreeController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIRuneTree", "res/asset/common/json/uiRuneTree.json", {.touch = true, .priority = -129, .z = 1000}};
    void onEnter() override;
    void onStart() override;
    void onExit() override;

private:
    const DMRuneTree::Tree& tree() const { return DMRuneTree::getTree(series_); }
    /// Shows a tree from its beginning, with its first rune chosen.
    void screening(RuneSeries series);
    Node* cell(std::size_t index) const;
    void showCell(Node& cell, std::size_t index);
    void choose(std::size_t index);
    void showPoints();
    /// Lets the sap of the branch shine as far as the runes are open.
    void showSap(double seconds = 0);
    /// Tells all about the chosen rune.
    void updateConfigBar();
    /// Shows what has become of the runes, where the player is. The sap flows on for so many seconds.
    void showAnew(double seconds = 0);
    void levelledUp(int runeId);

    SideTabs tabs_;
    RuneSeries series_ = RuneSeries::Fire;
    std::size_t chosen_ = 0;
};
