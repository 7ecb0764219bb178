// Measures how long the shops take to open.
#include "bench/Bench.h"
#include "menu/MenuM.h"
#include "shop/UIShopController.h"
#include "tests/Playground.h"

namespace {

double openShop() {
    SceneM::close<UIShopController>();
    hand::wait(0.1);
    const double begun = workedTime();
    MenuM::clickMenu(MenuM::eMenu_Shop);
    hand::waitFor([] { return hand::see("Button_Refesh") && hand::see("Button_Refesh")->enabled(); });
    hand::wait();  // which draws it
    return (workedTime() - begun) * 1000;
}

double openArenaShop() {
    const double begun = workedTime();
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    hand::waitFor([] { return hand::see("ScrollView_shop/Ware#1") != nullptr; });
    hand::wait();
    return (workedTime() - begun) * 1000;
}

double openShelf(const char* tab) {
    const double begun = workedTime();
    hand::tap(tab);
    hand::wait();
    return (workedTime() - begun) * 1000;
}

}  // namespace

BENCH(shop) {
    Playground play;
    play.enterAsVeteran(45);
    hand::wait(2);  // while the city reads ahead what is opened soon
    figure("shop: opens for the first time", openShop());
    figure("shop: again", median(9, openShop));
    hand::tap("ShopMysteriousBar/shopSwitchBtn");
    figure("shop: a shelf of the store, the first time", openShelf("Button_material"));
    SceneM::close<UIShopController>();
    figure("shop: that of the arena opens for the first time", openArenaShop());
}
