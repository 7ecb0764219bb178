#pragma once

#include "localworld/Player.h"

namespace localworld {

/// In worlds of earlier versions other strongholds brought the heroes into the tavern. Whoever came to the player then
/// goes on coming. Does nothing the second time.
void keepGuests(Player& player);

}  // namespace localworld
