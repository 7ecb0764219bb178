#include "activity/tests/Centre.h"

PAGE_TOUR(MonthCard) {
    centre::open("MonthCard");
    walk.picture("monthcard-none");
    hand::tap("BuyCard_Btn");
    hand::waitFor([] { return hand::see("PayBtn"); });
    hand::tap("PayBtn");
    hand::wait(4);
    walk.picture("monthcard-bought");
    hand::tap("GetCard_Btn");
    hand::wait(0.6);
    walk.picture("monthcard-claim");
    centre::closeReward();
    walk.picture("monthcard-half");
    hand::tap("DailyGet_Btn");
    hand::wait(0.6);
    centre::closeReward();
    walk.picture("monthcard-claimed");
}
