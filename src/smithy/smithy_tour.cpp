#include "base/Chance.h"
#include "engine/Tour.h"
#include "menu/MenuM.h"
#include "smithy/UISmithyController.h"
#include "tests/Playground.h"

namespace {

constexpr int kLevel = 45;
constexpr int kRoughGem = 21622, kPolishedGem = 21642, kFlawlessGem = 21662;  // for attack

/// Pictures of a show, so many seconds after its beginning.
void follow(Walk& walk, const std::string& what, std::initializer_list<double> moments) {
    double passed = 0;
    for (const double moment : moments) {
        hand::wait(moment - passed);
        passed = moment;
        walk.picture(fmt::format("{}-{:.2f}", what, moment));
    }
}

/// Lets the next thing that is left to chance end well or badly.
void foresee(bool luck) {
    for (std::uint32_t seed = 1;; ++seed) {
        chance::seed(seed);
        if ((luck ? chance::share() > 0.3 : chance::share() < 0.9)) continue;
        return chance::seed(seed);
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
    play.enterAs([](localworld::Player& player) {
        makeVeteran(player, kLevel);
        player.bag.insert({{kRoughGem, 31}, {kPolishedGem, 7}, {kFlawlessGem, 2}});
    });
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
    follow(*this, "strengthen", {0.2, 0.42, 0.9, 1.15, 1.34, 1.5, 2.22, 2.5, 3.2});
    hand::tap("HeroListRightBtn");
    hand::wait(0.2);
    picture("more-heroes");

    hand::tap("SvHeroPanel#8");
    hand::wait(0.2);
    picture("nothing-worn");
    hand::tap("HeroListLeftBtn");
    hand::tap("SvHeroPanel#3");
    hand::tap("SmBagSlot5");
    hand::tap("BtnIntensify");
    follow(*this, "giant", {0.42, 1.34, 2.8});
    hand::tap("SvHeroPanel#5");
    hand::tap("SmBagSlot2");
    hand::wait(0.2);
    picture("highest");
    hand::tap("SvHeroPanel#1");

    hand::tap("InlayBtn");
    hand::tap("SmBagSlot2");
    hand::wait(0.2);
    picture("inlay");
    hand::tap("SmInlResBack1");
    hand::wait(0.3);
    picture("choose-gem");
    hand::tap("ScrollView_Gem/GemCell#3");
    hand::wait(0.1);
    picture("gem-chosen");
    hand::tap("ConfirmBtn");
    follow(*this, "set", {0.15, 0.5, 0.75, 0.95, 1.6, 2.3});
    hand::tap("SmInlResBack1");
    hand::wait(0.3);
    hand::tap("ScrollView_Gem/GemCell#1");
    hand::wait(0.1);
    picture("take-out");
    hand::tap("UnloadBtn");
    hand::wait(0.5);
    picture("taken-out");

    hand::tap("FuseBtn");
    hand::wait(0.5);
    picture("fuse-empty");
    hand::tap("SmFuseTypeBtn#3");
    hand::tap("SV_ItemBar1/GemCell#2");
    hand::wait(0.1);
    picture("fuse");
    for (const bool luck : {true, false}) {
        hand::tap("FuseConfirmBtn");
        hand::wait(0.2);
        if (luck) picture("risk");
        foresee(luck);
        hand::tap("Btn_ProConfirm");
        follow(*this, luck ? "held" : "broke", {0.2, 0.7, 1.1, 1.5, 1.75, 2.3, 2.65, 2.75, 2.95, 3.3, 3.8, 4.4});
    }
    hand::tap("SmFuseTypeBtn#1");
    hand::tap("SV_ItemBar1/GemCell#1");
    hand::wait(0.1);
    picture("powder");
    hand::tap("FuseConfirmBtn");
    hand::wait(4.2);
    picture("any-gem");
}
