#pragma once

#include "framework/Behavior.h"

/// Shows what the player got for logging in today, and what waits for him tomorrow. A tap beside the window closes it.
class UIRewardController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIReward", "res/asset/common/atlas/reward/Reward.json", {.touch = true, .priority = -190, .z = 3000}};

    /// Takes the server's reply about that reward.
    explicit UIRewardController(Value reply) : reply_(std::move(reply)) {}
    void onAwake() override;

private:
    const Value reply_;
};
