#pragma once

#include "framework/Behavior.h"

/// Tells what each rank wins when the boss is beaten.
class UIBossPrizeRuleController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBossPrizeRule", "res/asset/bossScene/uiBossPrizeRule.json", {.touch = true}};
    void onEnter() override;

private:
    void addPrizes();
};
