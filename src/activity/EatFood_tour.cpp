#include "activity/tests/Centre.h"

PAGE_TOUR(EatFood) {
    centre::waitUntil(9, 30);
    centre::open("EatFood");
    walk.picture("meals-breakfast");
    hand::tap("Image_a/button");
    hand::wait(0.5);
    walk.picture("meals-claimed");
    centre::closeReward();
    walk.picture("meals-eaten");
    centre::waitUntil(15, 0);
    centre::open("EatFood");
    walk.picture("meals-afternoon");
}
