#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"

class ActivitySky;

/// The panel that shows what the player has got from an activity.
class ActivityReward : public Behavior {
public:
    /// Takes the sky, in which fireworks rise when the player has seen his reward.
    explicit ActivityReward(ActivitySky& sky) : sky_(sky) {}
    void show(const std::string& title, const std::vector<RewardEntry>& rewards, std::function<void()> seen);
    /// Shows the rewards of a reply, under the name of the activity's item. Item 0 shows nothing.
    void show(int itemId, const Value& reply, std::function<void()> seen);

private:
    ActivitySky& sky_;
};
