#pragma once

#include "localworld/World.h"

namespace localworld {

/// A new player with what everybody begins with, and the gift of the channel that he comes through.
Player& createPlayer(World& world, int account, int captain, int channel);
/// The hero whom every player has from the start, with his weapon in the bag. Does nothing for who has a hero already.
void giveFirstHero(Player& player);
/// What the client is told of a player who enters the game.
Value entryOf(Player& player);

}  // namespace localworld
