#pragma once

#include "base/Value.h"

/// A log for developers that tells a fight in words, with a sum of everybody's life. It is kept only when the setting
/// INTRANET is 1.
namespace fightlog {

/// Writes the reply that holds a fight to "CheckFight.txt" in the writable folder. Gives false when the reply tells
/// another number of waves than it holds; such a fight isn't shown.
bool CheckFightData(const Value& reply);

}  // namespace fightlog
