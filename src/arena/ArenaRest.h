#pragma once

#include "framework/Behavior.h"

/// After a lost fight the player's team rests. Shows how long, and ends the rest for diamonds.
class ArenaRest : public Behavior {
public:
    /// `changed` hears whether the team rests, each time when that is shown.
    explicit ArenaRest(std::function<void(bool rests)> changed) : changed_(std::move(changed)) {}
    void onEnter() override;
    void onExit() override;

private:
    void RefreshTime();
    void askToClear();
    void closeQuestion();

    std::function<void(bool)> changed_;
    int question_ = 0;
};
