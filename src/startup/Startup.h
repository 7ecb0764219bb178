#pragma once

#include "base/Value.h"

namespace game {

/// Starts the game with the settings. The stage must be open. The log-in scene comes within the next frames.
void startup(const Value& settings);

}  // namespace game
