#pragma once

#include "localworld/World.h"

#include <string>

namespace localworld {

// What happens in a lively world without anybody's doing: a charm that helps all players for a day, news of it, amends
// for a mishap, and an invitation to a party. Gift codes come by letter there, too. `localworld_server` runs such a
// world; tests begin in a quiet one.

/// A help on the journey that the game lends to everybody. The numbers are those of the list of bonuses that clients
/// show.
enum class Charm { Learning = 2, Wealth, Luck };
/// How much a victory brings today of what the charm helps with, in percent. It is 100 on a day without the charm.
int percentToday(const World& world, Charm charm);
/// Today's charms in the form of the list `PlusLst`.
Value charmsToday(const World& world);

/// The lines of the board that greets somebody at the first log-in of a day, or nothing. A newcomer reads none: he has
/// enough to look at.
std::string newsFor(World& world, int account);

}  // namespace localworld
