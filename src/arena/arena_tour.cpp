#include "arena/UIArenaController.h"
#include "engine/Tour.h"
#include "localworld/Daily.h"
#include "menu/MenuM.h"
#include "tests/Playground.h"

namespace {

void settle() {
    hand::waitFor([] { return false; }, 0.8);
}

void openArena() {
    SceneM::close<UIArenaController>();
    MenuM::clickMenu(MenuM::eMenu_Arena);
    settle();
}

}  // namespace

WALK(arena) {
    Playground play({}, language);
    play.enterAsVeteran(42, {{"VipLevel", 5}});
    openArena();
    picture("first-visit");
}
