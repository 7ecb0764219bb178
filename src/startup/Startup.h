#pragma once

#include "base/Value.h"

namespace game {

/// Begins the game on an open stage, with what the settings file says. The log-in scene comes with the next frames.
void startup(const Value& settings);

}  // namespace game
