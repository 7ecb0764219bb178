#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <vector>

/// Lets the captains of the player's friends stand about on the planet while the friends are in the game.
class CityFriends : public Behavior {
public:
    void onEnter() override;

    struct Friend {
        int captainKID = 0;  // the hero who leads his heroes
        bool isOnline = false;
    };
    /// Tells who the player's friends are. The room that knows them puts its answer here.
    static std::function<std::vector<Friend>()>& getFriends();

private:
    void show();

    std::vector<Ref<Node>> figures_;
};
