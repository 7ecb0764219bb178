#pragma once

#include "localworld/World.h"

#include <string>
#include <vector>

namespace localworld {

/// What somebody enters to name that player, or that neighbour, as the one who brought him into the game.
std::string invitationCode(int id);

/// Somebody who came into the game with a player's code.
struct Invited {
    std::string name, server;
    int captain = 0, level = 0, vip = 0;
};
/// Everybody whom the player has invited, in the order in which they came.
std::vector<Invited> invitedBy(World& world, const Player& player);

}  // namespace localworld
