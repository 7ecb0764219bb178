#pragma once

#include "localworld/Player.h"

namespace localworld {

/// In worlds of earlier versions other strongholds brought the heroes into the tavern. Those whose souls the player has
/// gathered there go on coming. Does nothing the second time.
void keepGuests(Player& player);

}  // namespace localworld
