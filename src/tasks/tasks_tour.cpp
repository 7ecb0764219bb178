#include "engine/Tour.h"
#include "localworld/Tasks.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "tests/Playground.h"

WALK(tasks) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(26);
    localworld::did(player, G_DEF::ETT_InstanceDay, 10);
    localworld::did(player, G_DEF::ETT_BuyCoinDay);
    hand::wait(1);
    MenuM::clickMenu(MenuM::eMenu_Task);
    hand::wait(0.6);
    picture("main");
    hand::tap("TaskCellPanel#3/TaskBtn");
    hand::wait(0.2);
    picture("third");
    hand::tap("GoToBtn");
    for (int i = 0; i < 4; ++i) moment(0.15);
    strip("claimed");
    hand::wait(2);

    hand::tap("PagingBtn3");
    hand::wait(0.3);
    picture("daily");
}
