#pragma once

#include "framework/Behavior.h"

/// The panel that shows what the player has got from an activity.
class ActivityReward : public Behavior {
public:
    /// Shows the rewards of a reply, under the name of the activity's item. `closed` is called when the player has seen
    /// them.
    void show(int itemId, const Value& reply, std::function<void()> closed);
};
