#include "login/LoginCycle.h"

#include "base/Log.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"

namespace {

constexpr double kLongestStep = 30;

struct State {
    std::vector<LoginCycle::Step> steps;
    std::size_t at = 0;
    bool ongoing = false;
    std::function<void()> silence;
    Owner owner;
    Handle patience, next;
};
State state;

void cyclePram() {
    state.patience.end();
    state.steps.clear();
    state.ongoing = false;
}

void cycleMain() {
    state.patience.end();
    state.patience = timers::after(state.owner, kLongestStep, [] { state.silence(); });
    const LoginCycle::Step step = state.steps[state.at];
    step();
}

}  // namespace

void LoginCycle::init(std::function<void()> silence) {
    cycleStateEnd();
    state.silence = std::move(silence);
}

bool LoginCycle::cyclePlay(std::vector<Step> steps) {
    if (isOngoing()) {
        echoInfo("a log-in is running: another one is dropped");
        return false;
    }
    state.ongoing = true;
    state.steps = std::move(steps);
    state.at = 0;
    SceneM::createNetLayer();
    cycleMain();
    return true;
}

void LoginCycle::cycleNext(std::vector<Step> steps) {
    state.next = timers::after(state.owner, 0, [steps = std::move(steps)] { cyclePlay(steps); });
}

void LoginCycle::cycleConnection() {
    if (!state.ongoing) return;
    if (++state.at < state.steps.size()) return cycleMain();
    cycleEnd();
}

void LoginCycle::cycleEnd() {
    NotificationCenter::postEvent(ProcessingEndCallback{});
    cyclePram();
    if (state.next.running()) return;
    // A chain that ends with a change of scene keeps the screen dimmed until the loading scene has come.
    SceneM::isChanging() ? stage::later(SceneM::destroyNetLayer) : SceneM::destroyNetLayer();
}

void LoginCycle::cycleStateEnd() {
    state.next.end();
    cyclePram();
    SceneM::destroyNetLayer();
}

bool LoginCycle::isOngoing() {
    return state.ongoing || state.next.running();
}
