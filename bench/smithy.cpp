// Measures how long the smithy takes to open.
#include "bench/Bench.h"
#include "menu/MenuM.h"
#include "smithy/UISmithyController.h"
#include "tests/Playground.h"

namespace {

double openSmithy() {
    SceneM::close<UISmithyController>();
    hand::wait(0.1);
    const double begun = workedTime();
    MenuM::clickMenu(MenuM::eMenu_Smi);
    hand::waitFor([] { return hand::see("BagHeroName") && !hand::read("BagHeroName").empty(); });
    hand::wait();  // which draws it
    return (workedTime() - begun) * 1000;
}

}  // namespace

BENCH(smithy) {
    Playground play;
    play.enterAsVeteran(45);
    hand::wait(2);  // while the city reads ahead what is opened soon
    figure("smithy: opens for the first time", openSmithy());
    figure("smithy: again", median(9, openSmithy));
}
