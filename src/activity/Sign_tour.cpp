#include "activity/tests/Centre.h"
#include "messages/MsgID.h"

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

    // The prize can also be a whole hero, or a thing.
    Value days = Value::list();
    for (int day = 1; day <= 7; ++day) days.push({{"EncType", 4}, {"EncNum", day}, {"EncID", 20001}});
    Value& answer = play.world.answers[msgid_P_OP_SIGNINCONTINUE_REQ];
    answer = {{"GDayNum", 3}, {"IsSign", 0}, {"GoodIF", days}, {"HeroID", 3}, {"HeroStar", 3}};
    centre::open("Sign");
    walk.picture("days-hero");
    answer = {{"GDayNum", 3}, {"IsSign", 0}, {"GoodIF", days}};
    centre::open("Sign");
    walk.picture("days-thing");
    play.world.answers.clear();

    sign(player, 6);
    centre::open("Sign");
    hand::tap("Panel_item_7");
    hand::wait(0.5);
    hand::tap("Button_sure");
    hand::wait(2);
    walk.picture("days-last");
}
