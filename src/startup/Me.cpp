#include "startup/Me.h"

#include "player/EncourageM.h"
#include "player/PlayerM.h"

namespace {

struct Manager {
    void (*init)(const Value& entered);
    void (*cleanup)();
};

template <void (*start)()>
void plain(const Value&) {
    start();
}

// In the order in which they start, and stop. Each takes the place it has here: a new manager's line goes to where its
// neighbours can rely on it.
constexpr Manager kManagers[] = {
    {PlayerM::init, PlayerM::cleanup},
    {plain<EncourageM::init>, EncourageM::cleanup},
};

struct State {
    Value gameData;
    bool bInit = false;
};
State state;

}  // namespace

void Me::init(const Value& entered) {
    state.gameData = entered;
    if (entered["ErrCode"].integer(-1) != 0) return;
    for (const Manager& manager : kManagers) manager.init(entered);
    state.bInit = true;
}

void Me::cleanup() {
    if (!std::exchange(state.bInit, false)) return;
    for (const Manager& manager : kManagers) manager.cleanup();
}

bool Me::isInit() {
    return state.bInit;
}
Value& Me::gameData() {
    return state.gameData;
}
