#pragma once

#include "activity/ActivityMgr.h"
#include "framework/Behavior.h"

/// The panel that shows what the player has got from an activity.
class ActivityReward : public Behavior {
public:
    void show(const ShowRewards& gained);
    /// Shows the rewards of a reply, under the name of the activity's item. Item 0 shows nothing.
    void show(int itemId, const Value& reply, std::function<void()> seen);
};
