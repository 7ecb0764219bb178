#include "engine/Core.h"
#include "engine/Tour.h"
#include "localworld/People.h"
#include "localworld/WorldBoss.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossShopController.h"

using localworld::BossWar;

namespace {

constexpr Vec2 kRight{900, 300}, kLeft{120, 300};

void openLobby() {
    MenuM::clickMenu(MenuM::eMenu_Boss);
    hand::waitFor([] { return hand::see("Merchant"); }, 20);
    hand::waitFor([] { return !core::working(); }, 20);
    hand::wait(2);
}

/// Lets others fight, so that the ranking has something to tell.
void letOthersFight(localworld::World& world) {
    BossWar war(world, 1);
    for (const localworld::Neighbour* one : war.raiders())
        war.strike(one->id, one->name, war.fight(one->team()).damage);
}

void see(Walk& walk, const char* button, const char* what) {
    hand::tap(button);
    hand::wait(0.6);
    walk.picture(what);
    hand::tap("Button_Close");
    hand::wait(0.2);
}

}  // namespace

WALK(worldboss) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(30, {{"BossCoin", 386}});
    BossWar(play.world, 1).begin(50 * 60);
    openLobby();
    picture("before-the-war");
    BossWar(play.world, 1).begin(4);
    hand::tap("BackBtn");
    hand::waitFor([] { return Playground::inGame(); }, 20);
    openLobby();
    hand::waitFor([] { return BossSceneM::CanBeatBoss(); });
    hand::wait(6);
    hand::type("Edit_Chat", localworld::said(play.world, "打它的创可贴！", "Aim for the plaster!"));
    hand::tap("Button_Send");
    hand::wait(1);
    picture("the-boss-is-here");
    hand::drag(kRight, kLeft);
    hand::wait(0.5);
    picture("before-him");
    letOthersFight(play.world);
    see(*this, "Button_Rank", "ranking");
    see(*this, "Button_Prize", "prizes");
    see(*this, "Button_Rule", "rules");

    hand::tap("Boss");
    hand::waitFor([] { return hand::see("PassBtn"); }, 20);
    hand::wait(2);
    picture("fight");
    hand::tap("PassBtn");
    hand::waitFor([] { return hand::see("Button_Back"); }, 20);
    for (const double seconds : {0.05, 0.1, 0.2, 0.3, 0.4}) moment(seconds);
    strip("blow");
    hand::wait(2);
    picture("fallen");
    hand::tap("Button_Back");
    hand::waitFor([] { return hand::see("Merchant"); }, 20);
    hand::wait(2);
    hand::drag(kRight, kLeft);
    hand::wait(1);
    picture("waiting-for-the-revival");
    hand::tap("Boss");
    hand::wait(0.5);
    picture("revive-now");
    hand::tap("Button_Cancel");

    hand::drag(kLeft, kRight);
    hand::tap("Merchant");
    hand::waitFor([] { return hand::see("Tag"); });
    hand::wait(1);
    picture("trader");
    hand::tap("Ware#8");
    hand::wait(0.5);
    picture("buy");
    hand::tap("Button_OK");
    hand::wait(1);
    picture("bought");
    hand::tap("Button_Refresh");
    hand::wait(0.5);
    picture("other-goods");
    hand::tap("Button_cancel");
    hand::tap("UIBossShop/BackBtn");

    hand::drag(kRight, kLeft);
    BossWar(play.world, 1).strike(player.id, player["DispName"].text(), 1e9);
    hand::waitFor([] { return BossSceneM::data().bossCurrHP <= 0; });
    for (const double seconds : {0.4, 0.7, 0.5, 0.3, 0.5, 0.7}) moment(seconds);
    strip("he-falls");
    picture("he-has-fallen");
    hand::tap("UIBoss/BackBtn");
    hand::waitFor([] { return Playground::inGame(); }, 20);
    openLobby();
    hand::drag(kRight, kLeft);
    hand::wait(0.5);
    picture("the-hidden-boss-comes");
}
