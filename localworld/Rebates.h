#pragma once

#include "localworld/Daily.h"

namespace localworld {

/// What a player has paid and spent this month. Both bring him rewards.
inline constexpr Monthly kYuanPaid{"YuanPaid"}, kDiamondsSpent{"GemsSpent"};

}  // namespace localworld
