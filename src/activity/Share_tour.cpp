#include "activity/tests/Centre.h"

PAGE_TOUR(Share) {
    centre::open("Share");
    walk.picture("share");
    hand::tap("btn_share");
    hand::wait(0.6);
    walk.picture("share-reward");
    centre::closeReward();
    walk.picture("share-claimed");
}
