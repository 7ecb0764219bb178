#include "activity/tests/Centre.h"

PAGE_TOUR(Sign) {
    Playground play({}, walk.language);
    play.enterAsVeteran(40);
    centre::open("Sign");
    walk.picture("sign");
}
