// Measures how long a bag with 500 kinds of things takes to open, and how smoothly it scrolls.
#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "bag/tests/FullBag.h"
#include "bench/Bench.h"
#include "engine/Touch.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

namespace {

double openBag() {
    SceneM::close<UIBagController>();
    hand::wait(0.1);
    const double begun = workedTime();
    MenuM::clickMenu(MenuM::eMenu_Bag);
    hand::waitFor([] { return !hand::read("PageName").empty(); });
    return (workedTime() - begun) * 1000;
}

/// Flings the whole bag past, and gives the longest frame.
double scroll() {
    double longest = 0;
    const auto frame = [&](const std::function<void()>& finger) {
        const double begun = workedTime();
        finger();
        hand::wait();
        longest = std::max(longest, (workedTime() - begun) * 1000);
    };
    for (int fling = 0; fling < 40; ++fling) {
        for (int i = 0; i <= 6; ++i) {
            const Vec2 at{640, 120 + 60 * static_cast<float>(i)};
            frame([&] { i == 0 ? touches::begin(at) : touches::move(at); });
        }
        frame([] { touches::end({640, 480}); });
        for (int i = 0; i < 20; ++i) frame([] {});
    }
    return longest;
}

}  // namespace

BENCH(bag) {
    Playground play;
    localworld::Player& player = play.enterAsVeteran(40);
    hand::wait(2);  // while the city reads ahead what is opened soon
    player.bag.clear();
    fillBag(player, 500);
    figure("bag: opens with 500 kinds of things in, the first time", openBag());
    figure("bag: again", median(9, openBag));
    scroll();  // the driver prepares itself for what it draws the first time
    figure("bag: the longest frame of scrolling through it", scroll());
}
