#pragma once

#include "framework/Behavior.h"

/// Tells who has dealt how much damage to the boss. A tap on somebody offers to make friends with him.
class UIBossDamageRankController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBossDamageRank", "res/asset/bossScene/uiBossDamageRank.json", {.touch = true}};
    void onEnter() override;

private:
    void showMyself();
};
