#pragma once

#include "framework/Behavior.h"

/// Shows what the player was granted last as the content of a chest. A tap closes it. Nothing in the game opens it
/// today.
class UIRPWinController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIRewardPromptWin", "res/asset/common/atlas/reward/uiRewardPrompt.json", {.touch = true}};
    void onAwake() override;
};
