#pragma once

#include "localworld/Player.h"

namespace localworld {

/// How many days the player's month card still pays: today counts until he has claimed its diamonds in the activity
/// centre.
int monthCardDaysToCome(const Player& player);

}  // namespace localworld
