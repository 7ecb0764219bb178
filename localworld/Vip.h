#pragma once

#include "localworld/Player.h"

namespace localworld {

/// Counts money that the player has paid, in yuan, towards his VIP level. Diamonds don't count.
void countPayment(Player& player, double yuan);
/// What the player's VIP level allows: the row of `vipprop`.
const Value& vipRow(const Player& player);

}  // namespace localworld
