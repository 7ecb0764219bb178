#pragma once

#include "formation/DMRuneTree.h"
#include "framework/Behavior.h"

/// Asks whether to raise a rune by a level, and tells what that brings.
class UIPWRuneController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIPWRune", "res/asset/common/json/uiPWRune.json", {.touch = true, .priority = -129, .z = 1000}};
    explicit UIPWRuneController(DMRuneTree::Rune rune = {}) : rune_(rune) {}
    void onEnter() override;

private:
    const DMRuneTree::Rune rune_;
};
