// From the icon into the game, and a thousand times in and out again: what isn't given back shows.
#include "bench/Bench.h"
#include "framework/NotificationCenter.h"
#include "localworld/Playground.h"
#include "login/LoginCycle.h"
#include "login/LoginRequestM.h"
#include "login/ServerM.h"
#include "startup/AppCall.h"

#include <chrono>
#include <fstream>

namespace {

constexpr int kWarmUp = 50, kLogIns = 1000;

double clockTime() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double megabytes() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

void reachLogIn() {
    while (!ServerM::CullTouchServer() || game::LoadComplete || LoginCycle::isOngoing() || !AppCall::isLogin())
        stage::frame(1 / 60.0);
}

void enter() {
    LoginRequestM::toDealWithGoBtn();
    while (!game::LoadComplete || LoginCycle::isOngoing()) stage::frame(1 / 60.0);
}

}  // namespace

BENCH(login) {
    logs::setQuiet(true);
    double begun = clockTime();
    Playground play;
    play.start();
    reachLogIn();
    figure("log-in: from the start to a panel that can be used", clockTime() - begun, "s", "at most 1");
    begun = clockTime();
    enter();
    figure("log-in: from there into the game", clockTime() - begun, "s", "at most 2");

    double before = 0;
    int listeners = 0;
    for (int i = 0; i < kWarmUp + kLogIns; ++i) {
        if (i == kWarmUp) {
            begun = clockTime();
            before = megabytes();
            listeners = NotificationCenter::listenerCount();
        }
        LoginRequestM::toDealWithGameSetSwitchBtn();
        reachLogIn();
        enter();
    }
    figure("log-in: out and in again", (clockTime() - begun) / kLogIns * 1000, "ms", "");
    figure("log-in: memory that a thousand of them keep", megabytes() - before, "MB", "none");
    figure("log-in: listeners that they leave", NotificationCenter::listenerCount() - listeners, "", "none");
    logs::setQuiet(false);
}
