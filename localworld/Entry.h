#pragma once

#include "localworld/World.h"

namespace localworld {

/// Makes a player with what everybody begins with and the gift of the channel that he comes through.
Player& createPlayer(World& world, int account, int captain, int channel);
/// Gives the hero whom every player has from the start, and puts his weapon into the bag. Does nothing for a player who
/// has a hero already.
void giveFirstHero(Player& player);
/// Gives the reply that tells the client about the player who enters the game.
Value entryOf(Player& player);

}  // namespace localworld
