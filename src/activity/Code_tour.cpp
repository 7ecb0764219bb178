#include "activity/tests/Centre.h"

PAGE_TOUR(Code) {
    Playground play({}, walk.language);
    play.enterAsVeteran(40);
    centre::open("Code");
    walk.picture("code");
    hand::type("input_bg", "starlight");
    hand::tap("code_btn");
    hand::wait(0.5);
    walk.picture("code-gift");
    hand::tap("Button_CodeRewardClose");
    hand::wait(0.3);
    hand::tap("code_btn");
    hand::wait(0.5);
    walk.picture("code-used");
}
