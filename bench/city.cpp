// Measures what a frame of the turning city costs, how long the way from the log-in takes, and whether the city leaves
// anything behind when the player comes and goes.
#include "bench/Bench.h"
#include "engine/Textures.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "tests/Playground.h"

#include <ctime>

namespace {

void visitAgain() {
    SceneM::run("mainScene");
    hand::waitFor([] { return !touches::enabled(); });
    hand::waitFor(Playground::inGame);
}

}  // namespace

BENCH(city) {
    Playground play;
    stage::close();
    stage::open({.title = "city"});  // a hidden stage draws less
    play.world.welcome = [](localworld::Player& player) {
        player.set("DispName", "Teapot");
        localworld::makeVeteran(player, 60);
    };
    play.start();
    Playground::atLogIn();
    const double tapped = clockTime(), begun = workedTime();
    const std::clock_t begunByAll = std::clock();
    hand::tap("loginLoginBtn");
    Playground::inGame();
    figure("city: from the log-in's tap to the city", (clockTime() - tapped) * 1000);
    figure("city: what the main thread worked for it", (workedTime() - begun) * 1000);
    figure("city: what all threads worked for it",
           1000.0 * static_cast<double>(std::clock() - begunByAll) / CLOCKS_PER_SEC);

    hand::wait(1);
    touches::begin({900, 300});
    float x = 900;
    const auto frame = [&x] {
        touches::move({x -= 4, 300});
        hand::wait();
        return stage::drawTime() * 1000;
    };
    figure("city: a frame while it turns, our own work", median(200, frame));
    figure("city: draw calls", stage::drawCalls());
    touches::end({x, 300});

    const double before = leastMemory(50, visitAgain), pictures = static_cast<double>(pictures::memory());
    const int listeners = NotificationCenter::board().listenerCount(), timersBefore = timers::count();
    figure("city: memory that a hundred visits leave behind", leastMemory(100, visitAgain) - before);
    figure("city: pictures that they leave behind", (static_cast<double>(pictures::memory()) - pictures) / 1e6);
    figure("city: listeners that they leave behind", NotificationCenter::board().listenerCount() - listeners);
    figure("city: timers that they leave behind", timers::count() - timersBefore);
    figure("city: locks on touches that they leave behind", touches::enabled() ? 0 : 1);
}
