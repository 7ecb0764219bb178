#pragma once

#include "base/Value.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Proves to the user centre that a request comes from the game: plain names and values exactly as they are sent, in
/// the order that both ends know, then the key that both have.
std::string signature(const std::vector<std::pair<std::string_view, Value>>& fields, std::string_view appKey);
