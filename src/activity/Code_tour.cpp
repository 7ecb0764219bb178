#include "activity/tests/Centre.h"

PAGE_TOUR(Code) {
    centre::open("Code");
    walk.picture("code");
    hand::type("input_bg", "starlight");
    hand::tap("code_btn");
    hand::wait(0.5);
    walk.picture("code-gift");
    hand::tap("Button_sure");
    hand::wait(0.3);
    hand::tap("code_btn");
    hand::wait(0.5);
    walk.picture("code-used");
    hand::wait(4);  // until the tip has gone
}
