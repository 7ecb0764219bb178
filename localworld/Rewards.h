#pragma once

#include "localworld/Player.h"

namespace localworld {

/// What can be given, by the numbers that tables and replies use.
enum class Reward { Coin = 1, Gold = 2, PhyStrength = 3, Item = 4, YGod = 5, SkillP = 6, BoneP = 7 };

/// Gives it and tells it as an entry of the reply's `EncInfo`. `item` is the id of an item; goods lie in the player's
/// entry `Goods`, counts by item id.
Value grant(Player& player, Reward kind, int amount, int item = 0);

/// The slots `EncResID1`, `EncResID1Param1`, `EncResID1Param2` and so on of a table's row.
Value grantSlots(Player& player, const Value& row);

}  // namespace localworld
