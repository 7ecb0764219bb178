#pragma once

#include "framework/Behavior.h"

/// The evening sky of the activity centre: lights that twinkle in turn, and fireworks after each claim.
class ActivitySky : public Behavior {
public:
    void onEnter() override;
    void celebrate();
};
