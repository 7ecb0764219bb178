#pragma once

#include "localworld/World.h"

namespace localworld {

/// Thinks of a name that no player has.
std::string freeName(const World& world);

}  // namespace localworld
