#include "player/Me.h"

#include <utility>

namespace {

std::vector<Me::Manager> allManagers;

struct State {
    Value gameData;
    bool bInit = false;
};
State state;

}  // namespace

void Me::setManagers(std::vector<Manager> managers) {
    allManagers = std::move(managers);
}

void Me::init(const Value& entered) {
    state.gameData = entered;
    if (entered["ErrCode"].integer(-1) != 0) return;
    cleanup();  // a player who logs in again from a battle never left the game
    for (const Manager& manager : allManagers) manager.init(entered);
    state.bInit = true;
}

void Me::cleanup() {
    if (!std::exchange(state.bInit, false)) return;
    for (const Manager& manager : allManagers) manager.cleanup();
}

bool Me::isInit() {
    return state.bInit;
}
Value& Me::gameData() {
    return state.gameData;
}
