#pragma once

#include "framework/Behavior.h"

/// The player has seen what he got from an activity. Fireworks rise.
struct RewardSeen {};

/// The evening sky of the activity centre: lights that twinkle in turn, and fireworks after each claim.
class ActivitySky : public Behavior {
public:
    void onEnter() override;

private:
    void celebrate();
};
