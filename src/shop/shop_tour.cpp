#include "engine/Tour.h"
#include "menu/MenuM.h"
#include "shop/UIShopController.h"
#include "tests/Playground.h"

namespace {

constexpr int kLevel = 45;

}  // namespace

WALK(shop) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(kLevel, {{"Feats", 12400}, {"Gold", 3000}});
    for (int i = 0; i < 2; ++i) hand::drag({800, 300}, {200, 300});
    hand::wait(1);
    picture("city");
    MenuM::clickMenu(MenuM::eMenu_Shop);
    hand::wait(0.8);
    picture("mysterious");
    hand::tap("MysteriousScrollView/Ware#2");
    hand::wait(0.3);
    picture("grid");
    hand::tap("Btn_OK");
    hand::wait(0.4);
    picture("grid-bought");
    hand::tap("Button_Refesh");
    hand::wait(0.3);
    picture("refresh");
    hand::tap("Button_ok");
    hand::wait(0.3);
    picture("refreshed");
    hand::drag({500, 200}, {500, 450});
    hand::wait(1);
    picture("mysterious-below");

    hand::tap("ShopMysteriousBar/shopSwitchBtn");
    hand::wait(0.4);
    picture("weapons");
    for (const char* tab : {"armor", "gem", "material"}) {
        hand::tap(std::string("Button_") + tab);
        hand::wait(0.3);
        picture(tab);
    }
    hand::tap("ScrollView_prop/Ware#2");
    hand::wait(0.3);
    picture("chooser");
    hand::tap("MaxBtn");
    hand::wait(0.1);
    picture("chooser-most");
    hand::tap("Btn_OK");
    hand::wait(0.4);
    picture("sold-out");
    player.set("Coin", 100);
    hand::tap("ScrollView_prop/Ware#7");
    hand::tap("Btn_OK");
    hand::wait(0.4);
    picture("short-of-coins");
    SceneM::returnMainCCSUI();

    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    hand::wait(0.6);
    picture("arena");
    hand::tap("ScrollView_shop/Ware#1");
    hand::wait(0.2);
    picture("arena-souls");
    hand::tap("Button_detailClose");
    hand::tap("ScrollView_shop/Ware#3");
    hand::wait(0.2);
    picture("arena-detail");
    hand::tap("Button_buy");
    hand::wait(0.4);
    picture("arena-bought");
    hand::tap("Button_refresh");
    hand::wait(0.3);
    picture("arena-refresh");
}
