#pragma once

#include "base/Value.h"

#include <optional>

/// What the tables say of the arena. Where a row is missing, there is nothing.
namespace ArenaM {

/// The attempts of a day. A purchase is said to bring as many.
int getChaMax();
/// The diamonds for a purchase of attempts, by its number today, from 1.
std::optional<int> getGoldByNum(int purchase);
/// How often the player's VIP level lets him buy attempts in a day.
int getMaxBuyNum();
/// The diamonds that end a rest of so many seconds.
std::optional<int> getGoldByTime(int seconds);

/// The row of `racerankenc` that says what a rank earns each night; nothing for a rank too low.
const Value& getItemByRank(int rank);

/// The lowest VIP level that may worship the first or the second place; nothing when no level may, and for the third
/// place, which is open to all.
std::optional<int> getVipByIndex(int place);

}  // namespace ArenaM
