#include "activity/ActivityMainController.h"
#include "bench/Bench.h"
#include "engine/Hand.h"
#include "framework/SceneM.h"
#include "tests/Playground.h"

namespace {

/// The milliseconds of work until all pages stand.
double openCentre() {
    SceneM::close<ActivityMainController>();
    hand::wait(0.2);
    const double begun = workedTime();
    SceneM::open<ActivityMainController>();
    hand::waitFor([] { return hand::see("FlagRebate") != nullptr; });
    hand::wait();
    return (workedTime() - begun) * 1000;
}

}  // namespace

BENCH(activity) {
    Playground play;
    play.enterAsVeteran(40);
    hand::wait(2);  // while the city reads ahead what is opened soon
    figure("activities: the centre opens for the first time", openCentre());
    figure("activities: the centre opens again", openCentre());
}
