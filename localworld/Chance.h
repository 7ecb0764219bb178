#pragma once

#include "base/Value.h"

#include <vector>

/// The one source of chance in the local world. Who seeds it gets the same world again.
namespace localworld::chance {

void seed(unsigned number);
int between(int least, int most);
bool happens(double percent);
/// One of the rows, by the weights of their column; nothing when there is none.
const Value& pick(const std::vector<Value>& rows, std::string_view weights = "Rate");

}  // namespace localworld::chance
