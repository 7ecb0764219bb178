#pragma once

#include "base/Value.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Makes the signature that proves to the user centre that a request comes from the game. It is made from the names and
/// values as they are sent, in an order that both ends know, and from a key that both have.
std::string signature(const std::vector<std::pair<std::string_view, Value>>& fields, std::string_view appKey);
