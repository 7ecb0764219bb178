#pragma once

#include "base/Value.h"

#include <vector>

/// The root of the player's data: starts every manager when the player enters the game, and stops them when he leaves.
namespace Me {

struct Manager {
    void (*init)(const Value& entered);
    void (*cleanup)();
};
/// All managers, in the order in which they start and stop. `startup/Rooms.cpp` names them.
void setManagers(std::vector<Manager> managers);

/// With the reply that let the player in. A refusal is kept and starts nothing.
void init(const Value& entered);
void cleanup();
bool isInit();

/// That reply. The campaign raises its stages `NIID` and `EIID`.
Value& gameData();

}  // namespace Me
