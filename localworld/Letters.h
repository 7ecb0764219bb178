#pragma once

#include "localworld/Player.h"
#include "localworld/World.h"

namespace localworld {

// The letters that the game itself writes. Mail.h sends any other.

/// Greets a new player, with a present.
void welcomeByMail(const World& world, Player& player);
/// Tells all players that the servers were closed for a while, with something for the wait. Nobody gets more than one
/// such letter a day, however often the servers start.
void apologizeForMaintenance(World& world);

}  // namespace localworld
