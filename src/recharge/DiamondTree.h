#pragma once

#include "framework/Behavior.h"

/// The tree in the diamond garden. It has a bud for each VIP level, and those that the player has reached are open.
class DiamondTree : public Behavior {
public:
    void onAwake() override;
    /// Opens the buds up to a level. Those that weren't open before do it one after another, unless it is the first
    /// time.
    void show(int vipLevel);

private:
    int shown_ = -1;
};
