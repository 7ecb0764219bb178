#include "engine/Tour.h"
#include "framework/SceneM.h"
#include "heroes/UIRoleController.h"
#include "localworld/Heroes.h"
#include "localworld/Playground.h"
#include "menu/MenuM.h"

namespace {

/// A veteran whose first hero in the list can do everything: he can get a star, advance, and learn.
void prepare(localworld::Player& player) {
    localworld::makeVeteran(player, 40);
    localworld::Hero& first = player.heroes.begin()->second;
    first.hasNewFetters = true;
    for (auto& [id, hero] : player.heroes) player.souls[id] = id % 3 == 0 ? 300 : 20;
}

void openScreen() {
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Role});
    hand::wait(1.5);
}

}  // namespace

WALK(heroes) {
    Playground play({}, language);
    play.enterAs(prepare);
    hand::wait(1);
    openScreen();
    picture("list");
    hand::drag({400, 200}, {400, 500}, 0.5);
    hand::wait(1.5);
    picture("list-middle");
    hand::tap("Btn_Ass");
    hand::wait(0.5);
    picture("support");
    hand::tap("Btn_All");
    hand::tap("SV_HeroList/Hero#2");
    hand::wait(1);
    picture("hero");
}
