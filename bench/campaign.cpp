// Measures how long the campaign's map takes to open with all its chapters, and what a frame of it costs.
#include "bench/Bench.h"
#include "campaign/JourneyM.h"
#include "campaign/UIShMapController.h"
#include "db/DB.h"
#include "localworld/Strongholds.h"
#include "tests/Playground.h"

BENCH(campaign) {
    Playground play;
    play.enterAs([](localworld::Player& player) {
        player.set("Level", 60);
        for (const Value& row : DB::getTable("instanceprop")) localworld::win(player, row, 3);
    });
    JourneyM::enter();
    hand::waitFor([] { return hand::see("UIStrongholdMap"); });
    const auto open = [] {
        SceneM::close<UIShMapController>();
        hand::wait();
        const double begun = workedTime();
        JourneyM::showPlane();
        hand::wait();
        return (workedTime() - begun) * 1000;
    };
    figure("campaign: the map with ten chapters opens", median(10, open));
    hand::wait(3);
    const auto frame = [] {
        const double begun = workedTime();
        hand::wait();
        return (workedTime() - begun) * 1000;
    };
    figure("campaign: a frame of the map", median(100, frame));
    figure("campaign: draw calls of the map", stage::drawCalls());
}
