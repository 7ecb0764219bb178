#pragma once

#include "localworld/Fight.h"
#include "localworld/World.h"

namespace localworld {

/// The player's entry that counts how often he has begun at the tower's foot again. Other teams stand there each time.
inline constexpr const char* kTowerClimb = "TowerClimb";

/// Who guards a floor of the tower for a player: somebody of that team level. The same team stays until the tower is
/// reset. Whoever plays without paying gets to floor 11 when the tower opens, and to the top a week later.
Team guardsOf(const World& world, const Player& player, int floor, int level);

}  // namespace localworld
