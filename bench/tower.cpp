// Measures how long the tower takes to open when the player stands on its top, and what a frame of it costs.
#include "bench/Bench.h"
#include "engine/Core.h"
#include "localworld/Neighbours.h"
#include "tests/Playground.h"
#include "tower/UITowerController.h"

namespace {

double open() {
    const double begun = workedTime();
    SceneM::open<UITowerController>();
    do stage::frame(1 / 60.0);
    while (!hand::see("floor15"));
    return (workedTime() - begun) * 1000;
}

}  // namespace

BENCH(tower) {
    Playground play;
    play.enterAsVeteran(60, {{"TowerFloor", 15}, {"TowerChest", 13}});
    hand::wait(4);
    hand::waitFor([] { return !core::working(); });  // the city has read the pictures ahead
    localworld::neighbours(play.world);              // the server makes them once, and isn't measured here
    figure("tower: the first opening, at the highest floor", open());
    hand::wait(2);
    const auto frame = [] {
        const double begun = workedTime();
        hand::wait();
        return (workedTime() - begun) * 1000;
    };
    figure("tower: a frame", median(100, frame));
    figure("tower: draw calls", stage::drawCalls());
    hand::tap("floor15/Press");
    hand::wait(1);
    figure("tower: draw calls before a fight", stage::drawCalls());
}
