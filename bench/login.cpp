// Measures the way from the start into the game, and then many log-outs and log-ins, which show whether memory is given
// back.
#include "base/Log.h"
#include "bench/Bench.h"
#include "framework/NotificationCenter.h"
#include "login/LoginCycle.h"
#include "login/LoginRequestM.h"
#include "login/ServerM.h"
#include "store/AppCall.h"
#include "tests/Playground.h"

#include <cstdlib>
#include <ctime>

namespace {

constexpr int kWarmUp = 10;

/// The milliseconds that all threads work on a frame. Those of a software driver count too.
double frameWork() {
    constexpr int kFrames = 200;
    const std::clock_t begun = std::clock();
    for (int i = 0; i < kFrames; ++i) stage::frame(1 / 60.0);
    return static_cast<double>(std::clock() - begun) * 1000 / CLOCKS_PER_SEC / kFrames;
}

// Runs frames that wait for background loading, as they do on a real screen.
void reachLogIn() {
    hand::waitFor([] {
        return ServerM::CullTouchServer() && !game::LoadComplete && !LoginCycle::isOngoing() && AppCall::isLogin();
    });
}

void enter() {
    LoginRequestM::toDealWithGoBtn();
    hand::waitFor([] { return game::LoadComplete && !LoginCycle::isOngoing(); });
}

void logInAgain() {
    LoginRequestM::toDealWithGameSetSwitchBtn();
    reachLogIn();
    enter();
}

}  // namespace

/// The environment variable LOG_INS sets how many log-ins are measured.
BENCH(login) {
    const char* wished = std::getenv("LOG_INS");
    const int times = wished ? std::atoi(wished) : 50;
    logs::setQuiet(true);
    double begun = clockTime();
    stage::open({.title = "log-in"});
    Playground play;
    play.start();
    reachLogIn();
    figure("log-in: from the start to a panel that can be used", clockTime() - begun);
    figure("log-in: work on a frame, the driver's threads included", frameWork());
    figure("log-in: its draw calls", stage::drawCalls());
    figure("log-in: memory of the client and the local world", residentMemory());
    begun = clockTime();
    enter();
    figure("log-in: from there into the game", clockTime() - begun);

    const double before = leastMemory(kWarmUp, logInAgain);
    const int listeners = NotificationCenter::board().listenerCount();
    figure("log-in: memory that many more keep", leastMemory(times, logInAgain) - before);
    figure("log-in: listeners that they leave", NotificationCenter::board().listenerCount() - listeners);
    logs::setQuiet(false);
}
