#include "base/Clock.h"
#include "engine/TouchDispatch.h"
#include "engine/Tour.h"
#include "localworld/Daily.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "soultree/UIYGodController.h"
#include "tests/Playground.h"

namespace {

void open() {
    SceneM::close<UIYGodController>();
    MenuM::clickMenu(MenuM::eMenu_YGod);
    hand::wait(1);
}

Value standing(int group, int hero, int times, double restsUntil = 0) {
    return {{"MIdx", group}, {"HeroID", hero}, {"MulEnc", times}, {"RestsUntil", restsUntil}};
}

}  // namespace

WALK(soultree) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(42, {{"VipLevel", 6}});
    open();
    picture("no-match-yet");
    hand::tap("Button_Challenge");
    hand::wait(0.5);
    picture("match-first");
    hand::tap("OkBtn");
    hand::wait(0.5);
    picture("difficulty");
    hand::tap("Mode3/Button_Hardest");
    for (const double seconds : {0.05, 0.1, 0.1, 0.2, 0.25, 0.2, 0.2, 0.3, 0.3}) moment(seconds);
    strip("reveal");
    hand::waitFor([] { return touches::enabled(); });
    hand::wait(1);
    picture("foes");
    hand::tap("Image_Monster_1");
    hand::wait(0.5);
    picture("who-is-it");
    hand::tap(Vec2{20, 300});

    player.set("SoulTree", standing(290, 28, 7, timing::calendar() + 432));
    localworld::Daily{"TreeDeals"}.add(player, 4);
    open();
    picture("resting-none-left");
    hand::tap("Button_Sub");
    hand::wait(0.5);
    picture("skip-the-rest");
    hand::tap("OkBtn");
    hand::wait(0.5);
    hand::tap("Button_Add");
    hand::wait(0.5);
    picture("buy-refreshes");
    hand::tap("UIPopupWin/CancelBtn");

    player.set("SoulTree", standing(378, 30, 8));
    player.lineups[3].heroes = {{1, player.heroes.begin()->first}};
    open();
    picture("too-strong");
    hand::tap("Button_Challenge");
    hand::waitFor([] { return hand::see("PassBtn"); }, 20);
    hand::wait(2);
    picture("fight");
    hand::tap("PassBtn");
    hand::waitFor([] { return hand::see("Button_Revive"); }, 20);
    for (const double seconds : {0.2, 0.3, 0.4, 0.5}) moment(seconds);
    strip("defeat");
    hand::wait(1);
    picture("revival");
}
