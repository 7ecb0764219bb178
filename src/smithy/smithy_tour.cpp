#include "engine/Tour.h"
#include "localworld/Playground.h"
#include "menu/MenuM.h"
#include "smithy/UISmithyController.h"

namespace {

constexpr int kLevel = 45;

/// Pictures of a show, so many seconds after its beginning.
void strip(Walk& walk, const std::string& what, std::initializer_list<double> moments) {
    double passed = 0;
    for (const double moment : moments) {
        hand::wait(moment - passed);
        passed = moment;
        walk.picture(fmt::format("{}-{:.2f}", what, moment));
    }
}

/// Waits until the smithy has answered and its cells are there.
void open(const Value& state = {}) {
    MenuM::clickMenu(MenuM::eMenu_Smi, state);
    hand::wait(0.6);
}

}  // namespace

WALK(smithy) {
    Playground play({}, language);
    play.enterAsVeteran(kLevel);
    open();
    picture("opened");
    hand::tap("SmBagSlot2");
    hand::wait(0.2);
    picture("piece");
    hand::tap("IntResIcon1/Thing");
    hand::wait(0.4);
    picture("material");
    hand::tap("Btn_Close");
    hand::tap("BtnIntensify");
    strip(*this, "strengthen", {0.2, 0.42, 0.9, 1.15, 1.34, 1.5, 2.22, 2.5, 3.2});
    hand::tap("HeroListRightBtn");
    hand::wait(0.2);
    picture("more-heroes");

    hand::tap("InlayBtn");
    hand::wait(0.2);
    picture("inlay");
    hand::tap("SmInlResBack1");
    hand::wait(0.3);
    picture("choose-gem");
}
