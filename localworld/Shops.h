#pragma once

#include "base/Value.h"

namespace localworld {

/// What so many pieces cost. Only whole tenths of the full price count, and the sum is rounded down.
int discounted(int price, int percent, int count = 1);

}  // namespace localworld
