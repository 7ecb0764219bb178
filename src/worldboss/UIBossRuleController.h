#pragma once

#include "framework/Behavior.h"

/// Tells the rules of the war, with the hours at which the boss comes.
class UIBossRuleController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBossRule", "res/asset/bossScene/uiBossRule.json", {.touch = true}};
    void onEnter() override;
};
