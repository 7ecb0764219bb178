#pragma once

#include "framework/Behavior.h"

#include <vector>

/// Lets the captains of the player's friends stand about on the planet while the friends are in the game.
class CityFriends : public Behavior {
public:
    void onEnter() override;

private:
    void show();

    std::vector<Ref<Node>> figures_;
};
