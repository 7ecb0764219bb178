#include "engine/Tour.h"
#include "framework/NotificationCenter.h"
#include "localworld/Lineups.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "tests/Playground.h"

namespace {

void open() {
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Tower});
    hand::wait(1);
}

}  // namespace

WALK(tower) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(30);
    hand::wait(1);
    open();
    picture("first");
    hand::tap("floor1/Press");
    moment(0.1);
    moment(0.1);
    moment(0.1);
    moment(0.1);
    moment(0.15);
    strip("boards");
    hand::wait(0.5);
    picture("fight");
    hand::tap("Button_return");
    hand::tap("Button_look");
    hand::wait(0.2);
    picture("rules");
    hand::tap("Button_LookClose");
    hand::tap("Button_Close");

    player.set("TowerFloor", 9);
    player.set("TowerChest", 7);
    open();
    picture("middle");
    hand::tap("panelbefReward/Panel_befReward_4");
    hand::wait(0.3);
    picture("thing");
    hand::tap({480, 20});
    hand::tap("floor9/Press");
    hand::wait(1);
    picture("middle-fight");
    hand::tap("Button_return");

    // Two have fallen.
    hand::tap("Button_Close");
    std::map<int, int>& places = editLineup(player, localworld::Formation::Tower).heroes;
    Value fallen = Value::object({});
    for (const int place : {2, 5}) fallen.set(std::to_string(places.at(place)), place), places.erase(place);
    player.set("TowerFallen", fallen);
    open();
    hand::tap("floor9/Press");
    hand::wait(1);
    picture("fallen");
    hand::tap("Button_embattle");
    hand::wait(0.5);
    hand::tap("SeleBtn");
    hand::wait(0.5);
    picture("fallen-pool");
    hand::tap("UIEmbSelection/BackBtn");
    hand::wait(0.5);
    hand::tap("UIEmbattle/BackBtn");
    hand::wait(0.5);
    hand::tap("Button_return");
    hand::tap("Button_toBottom");
    hand::wait(1);
    picture("foot");
    hand::tap("Button_ResetFloor");
    hand::wait(0.5);
    picture("question");
    hand::tap("SystemDlg/OkBtn");
    for (int i = 0; i < 9; ++i) moment(0.3);
    strip("reset");
    hand::wait(1);
    picture("after-reset");
    hand::tap("Button_Close");

    player.set("TowerFloor", 13);
    player.set("TowerChest", 10);
    open();
    picture("chest");
    hand::tap("ClosedBox");
    for (int i = 0; i < 6; ++i) moment(0.35);
    strip("chest-opens");
    hand::wait(1);
    picture("content");
    hand::tap("Button_BoxOk");
    hand::wait(1);
    picture("chest-opened");
    hand::tap("Button_Close");

    player.set("TowerFloor", 15);
    player.set("TowerTopWon", 1);
    open();
    picture("top-won");
}
