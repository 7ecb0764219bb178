#pragma once

#include "base/Value.h"

#include <vector>

namespace localworld {

bool happens(double percent);
/// Draws one of the rows, by the weights in that column. Gives nothing when there is no row with a weight.
const Value& drawOne(const std::vector<Value>& rows, std::string_view weights = "Rate");

}  // namespace localworld
