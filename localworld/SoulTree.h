#pragma once

#include "localworld/Fight.h"

namespace localworld {

/// Everybody who gathers under the tree: a row of `ygodinstanceprop`, and the hero who leads them, or 0.
Team guestsOf(const Value& group, int leader);

}  // namespace localworld
