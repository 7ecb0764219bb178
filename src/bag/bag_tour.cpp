#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "bag/tests/FullBag.h"
#include "engine/Tour.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

namespace {

constexpr const char* kPages[] = {"all", "equip", "props", "consumption", "material"};

void openBag() {
    SceneM::close<UIBagController>();
    MenuM::clickMenu(MenuM::eMenu_Bag);
    hand::waitFor([] { return !hand::read("PageName").empty(); });
    hand::wait(0.5);
}

void showPages(Walk& walk, const std::string& bag) {
    openBag();
    for (const std::string page : kPages) {
        hand::tap("ImageView_" + page);
        hand::wait(0.2);
        walk.picture(bag + "-" + page);
    }
}

/// Takes a picture of what is told of a thing, and of the second panel.
void showThing(Walk& walk, const std::string& what, int id, const char* more) {
    openBag();
    for (int i = 0; i < 200 && !hand::shows(fmt::format("Item{}", id)); ++i) {
        hand::drag({640, 200}, {640, 420}, 0.05);
        hand::wait(0.2);
    }
    hand::tap(fmt::format("Item{}", id));
    hand::wait(0.5);
    walk.picture(what);
    hand::tap(more);
    hand::wait(0.5);
    walk.picture(what + "-more");
}

}  // namespace

WALK(bag) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(40);
    const auto usual = player.bag;
    player.bag.clear();
    showPages(*this, "empty");
    player.bag = usual;
    showPages(*this, "full");
    fillBag(player, 500);
    showPages(*this, "500");

    player.bag = {{4106, 2}, {54106, 35}, {901, 1}, {20001, 126}, {21611, 3}, {30001, 2}, {30101, 1}, {53101, 14}};
    showThing(*this, "equipment", 4106, "Button_EquipDetail");
    showThing(*this, "simple-equipment", 901, "Button_EquipDetail");
    showThing(*this, "goods", 20001, "Button_EquipDetail");
    showThing(*this, "fragments", 53101, "Button_EquipDetail");
    showThing(*this, "box", 30001, "Button_BoxContent");
    openBag();
    hand::tap("Item20001");
    hand::wait(0.4);
    hand::tap("Button_Sell1");
    hand::tap("btnEMax");
    hand::wait(0.2);
    picture("sell");
    hand::tap("Button_Sell2");
    hand::wait(0.3);
    picture("sold");

    hand::wait(3);
    hand::tap("Item30001");
    hand::wait(0.4);
    hand::tap("Button_Use1");
    double passed = 0;
    for (const double moment : {0.3, 1.0, 1.5, 1.8, 2.5, 3.2, 5.0}) {
        hand::wait(moment - passed);
        passed = moment;
        picture(fmt::format("box-opens-{}", moment));
    }
    hand::tap(Vec2{480, 320});
    hand::wait(0.2);
    picture("opened");
}
