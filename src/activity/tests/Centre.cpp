#include "activity/tests/Centre.h"

#include "base/Clock.h"
#include "engine/ScrollView.h"
#include "tests/BlindPlayer.h"

#include <vector>

namespace {

std::vector<centre::PageTour>& tours() {
    static std::vector<centre::PageTour> all;
    return all;
}

}  // namespace

void centre::open(const std::string& page) {
    SceneM::openAnew<ActivityMainController>();
    hand::wait(0.5);
    hand::waitFor([] { return !SceneM::isNetLayerOpen(); });
    if (Node* flag = hand::see("Flag" + page)) dynamic_cast<ScrollView&>(*hand::see("SV_List")).show(*flag, 0);
    hand::tap("Flag" + page);
    hand::wait(0.6);
}

void centre::waitUntil(int hour, int minute) {
    const timing::Date now = timing::date();
    const int day = 86400, wanted = (hour * 60 + minute) * 60, shown = (now.hour * 60 + now.minute) * 60 + now.second;
    BlindPlayer::sleep((wanted - shown + day) % day);
}

void centre::closeReward() {
    hand::tap("Button_sure");
    hand::wait(0.1);
}

int centre::addTour(PageTour tour) {
    tours().push_back(tour);
    return static_cast<int>(tours().size());
}

void centre::tourAll(Walk& walk, Playground& play, localworld::Player& player) {
    for (const PageTour tour : tours()) tour(walk, play, player);
}
