#pragma once

#include "localworld/Player.h"

namespace localworld {

// Tasks with a `GuideFlag` stand in no list. The server pays for them by itself as soon as they are done, and some of
// them let a guide of the tutorial start.

/// Tells a player who enters the game which of them are open.
void tellGuideTasks(Player& player);
/// Counts those that are done as paid, without giving anything: for a player who begins with a level or with heroes.
void passGuideTasks(Player& player);

}  // namespace localworld
