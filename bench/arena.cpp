// Measures how long the arena takes to open, and its ranking.
#include "arena/UIArenaController.h"
#include "bench/Bench.h"
#include "engine/Core.h"
#include "localworld/Neighbours.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

namespace {

double until(const std::function<void()>& act, const char* widget) {
    const double begun = workedTime();
    act();
    hand::waitFor([widget] { return hand::see(widget) && hand::shows(widget); });
    return (workedTime() - begun) * 1000;
}

double openArena() {
    SceneM::close<UIArenaController>();
    hand::wait(0.1);
    return until([] { MenuM::clickMenu(MenuM::eMenu_Arena); }, "Panel_ChaItem_1");
}

double openRanking() {
    if (hand::see("Button_RankClose")) hand::tap("Button_RankClose");
    hand::wait(0.5);
    return until([] { hand::tap("Btn_Rank"); }, "Panel_Rank");
}

}  // namespace

BENCH(arena) {
    Playground play;
    play.enterAsVeteran(40);
    hand::wait(2);                       // while the city reads ahead what is opened soon
    localworld::neighbours(play.world);  // the server knows them before anybody asks
    hand::wait(3);
    hand::waitFor([] { return !core::working(); });
    figure("arena: opens, the first time", openArena());
    figure("arena: again", median(9, openArena));
    figure("arena: its ranking opens, the first time", openRanking());
    figure("arena: its ranking again", median(9, openRanking));
}
