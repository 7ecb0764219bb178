#pragma once

#include "localworld/Lineups.h"

namespace localworld {

/// The tower's highest floor that the player has ever stood before.
int highestFloor(const Player& player);

/// Whether a hero has fallen in the tower. He can't fight there again until it is reset.
bool hasFallen(const Player& player, int hero);
/// Sets `MycNum` and `MycInfo` of a reply: who is placed for the tower, and then who has fallen there.
void setTowerTeam(Value& reply, const Player& player);

}  // namespace localworld
