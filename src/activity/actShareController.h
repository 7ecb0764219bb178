#pragma once

#include "framework/Behavior.h"

/// The page on which the player claims the reward for telling his friends of the game.
class actShareController : public Behavior {
public:
    void onEnter() override;

private:
    void show();
};
