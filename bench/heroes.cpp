// Measures how long the hero screen takes to open for a player who owns everybody, and what its scrolling costs.
#include "localworld/Heroes.h"

#include "base/Log.h"
#include "bench/Bench.h"
#include "db/DB.h"
#include "engine/Core.h"
#include "heroes/UIRoleController.h"
#include "tests/Playground.h"

#include <algorithm>

namespace {

void ownEverybody(localworld::Player& player) {
    localworld::makeVeteran(player, 60);
    for (const Value& row : DB::getTable("heropubposprop"))
        if (const int id = row["HeroID"].integer(); !findHero(player, id)) recruit(player, id);
}

/// The milliseconds that our own thread works until the screen shows heroes.
double open() {
    const double begun = workedTime();
    SceneM::open<UIRoleController>();
    do stage::frame(1 / 60.0);
    while (!hand::see("SV_HeroList/ListTitle"));
    return (workedTime() - begun) * 1000;
}

}  // namespace

BENCH(heroes) {
    logs::setQuiet(true);
    Playground play;
    play.enterAs(ownEverybody);
    hand::wait(4);
    hand::waitFor([] { return !core::working(); });  // the city has read the pictures ahead
    figure("heroes: the first opening, with 40 heroes", open());
    hand::wait(1);
    figure("heroes: draw calls of the list", stage::drawCalls());

    double slowest = 0;
    touches::begin({400, 100});
    for (int i = 0; i < 120; ++i) {
        touches::move({400, 100 + static_cast<float>(i) * 4});
        stage::frame(1 / 60.0);
        slowest = std::max(slowest, stage::drawTime() * 1000);
    }
    touches::end({400, 580});
    figure("heroes: the slowest frame of scrolling", slowest);

    SceneM::close<UIRoleController>();
    hand::wait(0.1);
    figure("heroes: another opening", median(20, [] {
               const double time = open();
               SceneM::close<UIRoleController>();
               hand::wait(0.1);
               return time;
           }));
    logs::setQuiet(false);
}
