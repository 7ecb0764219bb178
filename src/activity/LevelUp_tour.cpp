#include "activity/tests/Centre.h"

PAGE_TOUR(LevelUp) {
    centre::open("LevelUp");
    walk.picture("levels");
    hand::tap("Panel_Item#2/Image_itemBg");
    hand::wait(0.5);
    walk.picture("levels-claimed");
    centre::closeReward();
    for (int i = 0; i < 8; ++i) walk.moment(0.2);
    walk.strip("fireworks");
    walk.picture("levels-after");
    hand::drag({480, 100}, {480, 400});
    hand::wait(1);
    walk.picture("levels-end");
}
