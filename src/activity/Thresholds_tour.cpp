#include "activity/tests/Centre.h"
#include "localworld/Rewards.h"
#include "localworld/Vip.h"

PAGE_TOUR(Thresholds) {
    centre::open("Rebate");
    walk.picture("rebate-nothing");
    localworld::countPayment(player, 200);
    centre::open("Rebate");
    walk.picture("rebate-reached");
    hand::tap("item_temp#1/Button_get");
    hand::wait(0.5);
    walk.picture("rebate-claimed");
    localworld::grant(player, {{localworld::Kind::Gold, 9000}});
    localworld::take(player, {{localworld::Kind::Gold, 2400}});
    centre::open("UseGold");
    centre::open("UseGold");
    hand::wait(1);
    walk.picture("usegold");
}
