#pragma once

#include "base/Value.h"

#include <functional>
#include <vector>

/// The root of the player's data: starts every manager when the player enters the game, and stops them when he leaves.
///
/// A manager keeps one part of that data. It is a namespace such as `PlayerM`, whose source file holds two things:
///
///     State state;    // what it knows. `init` begins with `state = {}`, and after `cleanup` it can still be read.
///     Owner started;  // its handlers, listeners and timers. `cleanup` ends them all by `started.endAll()`.
namespace Me {

/// A row of the list of managers: `{BagM::init, BagM::cleanup}`. An `init` may take the reply that let the player in.
/// A manager that starts nothing needs no `cleanup`.
struct Manager {
    Manager(void (*start)()) : Manager(start, [] {}) {}
    Manager(void (*start)(), void (*stop)()) : init([start](const Value&) { start(); }), cleanup(stop) {}
    Manager(void (*start)(const Value& entered), void (*stop)()) : init(start), cleanup(stop) {}

    std::function<void(const Value& entered)> init;
    void (*cleanup)();
};
/// All managers, in the order in which they start and stop. `startup/Rooms.cpp` names them.
void setManagers(std::vector<Manager> managers);

/// Takes the reply to the player's log-in, and starts all managers unless the log-in was refused.
void init(const Value& entered);
/// Stops all managers, if they run.
void cleanup();
/// True while the managers run.
bool isInit();

/// The reply that `init` took. The campaign raises the highest open strongholds in it, `NIID` and `EIID`.
Value& gameData();

}  // namespace Me
