#pragma once

#include "base/Owner.h"

#include <string>

/// How fast the clock of a fight runs. Everything in it, from movements to timers, follows.
namespace BattlePace {

inline constexpr double kGreatMoments = 2;  // seconds of the fight in one of the player's

/// Lets the fight run at the speed that the player has chosen.
void follow();
/// Lets it run at the pace of great moments until the handle or its owner ends.
Handle hold(Owner& owner);

/// Stands behind the name of a sound that takes the place of another one at the faster speed. Falling bodies have one,
/// because they land sooner then.
inline constexpr const char* kFaster = "_fast";
/// Gives the sound that belongs to this one at the speed that the player has chosen.
std::string soundFor(const std::string& sound);

}  // namespace BattlePace
