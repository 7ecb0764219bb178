#include "base/Clock.h"
#include "engine/Touch.h"
#include "engine/Tour.h"
#include "framework/SceneM.h"
#include "signin/SignM.h"
#include "signin/UISignController.h"
#include "tests/Playground.h"

namespace {

/// Lets the player have signed so many days of this month, the last one yesterday.
void sign(localworld::Player& player, int days) {
    const timing::Date now = timing::date();
    const int today = (now.year * 100 + now.month) * 100 + now.day;
    player.set("SignIn", {{"last", today - 1}, {"count", days}, {"second", 0}});
}

void openCalendar() {
    SceneM::openAnew<UISignController>();
    hand::wait(1.2);
}

}  // namespace

WALK(signin) {
    Playground play({}, language);
    localworld::Player& player = play.enter({{"VipLevel", 2}});
    hand::wait(1);
    openCalendar();
    picture("first");
    hand::tap("Button_Look");
    hand::wait(0.2);
    picture("rules");
    hand::tap("Button_LookClose");
    hand::tap("Day1");
    for (int i = 0; i < 8; ++i) moment(0.1);
    strip("stamp");
    picture("double");
    hand::tap("Button_VipOk");
    hand::wait(0.2);
    picture("signed");

    sign(player, 9);  // the next day pays twice from a level on that this player hasn't reached
    openCalendar();
    hand::tap("Day10");
    hand::wait(1);
    hand::tap("Button_VipOk");
    picture("second-left");

    sign(player, 13);
    openCalendar();
    picture("middle");
    const Vec2 week = hand::see("Day7")->toWorld({50, 50});
    touches::begin(week);
    hand::wait(0.1);
    picture("besides");
    touches::end(week);
    hand::tap("Day14");
    hand::wait(1);
    picture("ordinary");
    hand::tap("Button_OrdOk");

    const int last = SignM::getTotalDay().value_or(0);
    sign(player, last - 1);
    openCalendar();
    picture("last");
    hand::tap(fmt::format("Day{}", last));
    hand::wait(1);
    picture("end");
}
