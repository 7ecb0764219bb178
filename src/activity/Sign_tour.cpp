#include "activity/tests/Centre.h"

namespace {

/// Lets the player have signed so many days, the last one yesterday.
void sign(localworld::Player& player, int days) {
    player.set("SevenDays", {{"last", 20200101}, {"count", days}});
}

}  // namespace

PAGE_TOUR(Sign) {
    centre::open("Sign");
    walk.picture("days-first");
    sign(player, 3);
    centre::open("Sign");
    walk.picture("days-fourth");
    hand::tap("Panel_item_4");
    hand::wait(0.5);
    walk.picture("days-claimed");
    hand::tap("Button_sure");
    hand::wait(0.7);
    walk.picture("days-after");
    sign(player, 6);
    centre::open("Sign");
    hand::tap("Panel_item_7");
    hand::wait(0.5);
    hand::tap("Button_sure");
    hand::wait(2);
    walk.picture("days-last");
}
