#pragma once

#include "base/Value.h"
#include "player/RewardEntry.h"

#include <vector>

/// Draws what the cards that the player doesn't pick would have been, by the rates of a chest: a row of `packageprop`.
/// They are only shown; nobody is given them.
std::vector<RewardEntry> drawDecoys(const Value& package);
