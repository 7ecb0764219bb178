#include "engine/Tour.h"
#include "localworld/Vip.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

namespace {

void open() {
    MenuM::buyMasory();
    hand::waitFor([] { return hand::see("buyBtn") && !hand::shows("Waiting"); });
    hand::wait(0.5);
}

/// Lets the tips fade, which would cover what the next pictures show.
void waitForTips() {
    hand::wait(4);
}

/// Opens the garden for a player who has paid that much.
void showLevel(Walk& walk, localworld::Player& player, double yuan) {
    localworld::countPayment(player, yuan - player["Paid"].number());
    open();
    walk.picture("vip-" + player["VipLevel"].text());
}

}  // namespace

WALK(recharge) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(40);
    hand::tap("Gift");
    hand::wait(0.8);
    picture("first-gift");
    showLevel(*this, player, 0);
    hand::tap("cell_panel1#3/buyBtn");
    hand::wait(0.5);
    picture("practice-store");
    hand::tap("PayBtn");
    hand::wait(1.2);
    picture("a-new-level");
    hand::tap("CurVipOk");
    hand::wait(3);
    picture("bought");
    hand::tap("UIRecharge2/BackBtn");
    hand::wait(0.5);
    picture("first-gift-waits");
    hand::tap("Button_click");
    hand::wait(0.5);
    picture("first-gift-whole");
    hand::tap("Button_get");
    hand::wait(1);
    picture("first-gift-claimed");
    hand::tap(Vec2{480, 40});
    hand::wait(0.5);
    picture("first-gift-over");

    waitForTips();
    showLevel(*this, player, 620);
    hand::tap("vip_privilege_btn");
    hand::wait(0.5);
    picture("privileges");
    hand::drag({480, 250}, {480, 450});
    hand::wait(0.5);
    picture("gift");
    hand::tap("pri_getBtn");
    hand::wait(0.5);
    picture("gift-claimed");
    waitForTips();
    hand::tap("right_btn");
    hand::wait(0.5);
    picture("next-level");
    showLevel(*this, player, 150000);

    play.center = Playground::Center::CantBeReached;
    MenuM::buyMasory();
    hand::waitFor([] { return hand::shows("AskAgain"); });
    picture("no-list");
}
