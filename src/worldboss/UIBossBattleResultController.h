#pragma once

#include "framework/Behavior.h"

/// Closes every fight against the boss: tells how much he has lost, and what that has earned.
class UIBossBattleResultController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIBossBattleResult", "res/asset/bossScene/uiBossBattleResult.json", {.touch = true}};
    /// Opens the result of a fight against the boss. Gives false when it can't be opened.
    static bool show();
    void onEnter() override;

private:
    void showDamage();
    void showEarned();
    void tellServer();
    /// Lets the boss flinch, and what he has lost fly.
    void strike();
};
