#pragma once

#include "localworld/World.h"

namespace localworld {

/// A new player, with what the tables give to one.
Player& createPlayer(World& world, int account, int captain, int channel);
/// What the client is told of a player who enters the game.
Value entryOf(Player& player);

}  // namespace localworld
