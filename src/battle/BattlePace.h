#pragma once

#include "base/Owner.h"

/// How fast the clock of a fight runs. Everything in it, from movements to timers, follows.
namespace BattlePace {

/// Lets the fight run at the speed that the player has chosen.
void follow();
/// Lets it run at the pace of great moments until the handle or its owner ends.
Handle hold(Owner& owner);

}  // namespace BattlePace
