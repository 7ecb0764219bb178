#pragma once

#include "localworld/ArenaLadder.h"
#include "localworld/Daily.h"
#include "localworld/Fight.h"

namespace localworld {

// What the files of the arena share.

/// Whoever stands in the arena, as its messages tell him: an `ArenaPlayer`.
Value arenaPlayer(World& world, int id, int rank);
/// The team with which somebody defends his place.
Team arenaTeam(World& world, int id);

/// The row of a table whose ranks hold this one. A row without an upper end holds all from its lower one on.
const Value& rankRow(const char* table, int rank, const char* from = "MinRank", const char* to = "MaxRank");

/// How often a player may still fight today.
int arenaFightsLeft(const Player& player);
inline constexpr Daily kArenaFights{"ArenaFights"}, kArenaPurchases{"ArenaPurchases"};
/// After a lost fight his team rests up to this moment of the calendar.
inline constexpr const char* kArenaRest = "ArenaRestUntil";

/// One neighbour who stands below the player tries to take his place. The player finds the fight in his log.
void arenaAttack(World& world, ArenaLadder& ladder, Player& player);

}  // namespace localworld
