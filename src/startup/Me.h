#pragma once

#include "base/Value.h"

/// The root of the player's data: starts every manager when he enters the game, and stops them when he leaves.
namespace Me {

/// With the reply that let the player in. A refusal is kept and starts nothing.
void init(const Value& entered);
void cleanup();
bool isInit();

/// That reply. The campaign raises its stages `NIID` and `EIID`.
Value& gameData();

}  // namespace Me
