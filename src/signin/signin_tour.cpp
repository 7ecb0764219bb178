#include "base/Clock.h"
#include "engine/Tour.h"
#include "framework/SceneM.h"
#include "signin/UISignController.h"
#include "tests/Playground.h"

namespace {

constexpr double kDay = 86400;

void openCalendar() {
    SceneM::close<UISignController>();
    SceneM::open<UISignController>();
    hand::wait(1.2);
}

}  // namespace

WALK(signin) {
    Playground play({}, language);
    play.enter({{"VipLevel", 2}});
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
}
