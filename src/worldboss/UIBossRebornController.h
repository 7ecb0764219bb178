#pragma once

#include "framework/Behavior.h"

/// Offers to revive the player's fallen team at once, for diamonds. It closes when the wait is over. Whoever pays
/// fights on at once.
class UIBossRebornController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBossReborn", "res/asset/bossScene/uiBossReborn.json"};
    void onEnter() override;
    void onUpdate(double seconds) override;

private:
    int shownSeconds_ = -1;
};
