#pragma once

#include "arena/ArenaM.h"
#include "framework/Behavior.h"

/// Tells what last night's rank has earned the player. He has it already.
class ArenaAward : public Behavior {
public:
    static constexpr const char *kPanel = "Panel_Award", *kLayout = "res/asset/arenaScene/atlas/uiArenaAward.json";
    explicit ArenaAward(const ArenaM::NightReward& reward) : reward_(reward) {}
    void onEnter() override;

private:
    const ArenaM::NightReward reward_;
};
