#include "engine/Tour.h"
#include "localworld/Mail.h"
#include "menu/MenuM.h"
#include "social/UIChatController.h"
#include "tests/Playground.h"

namespace {

void walkChat(Walk& walk) {
    hand::tap("Button_Chat");
    hand::wait(0.2);
    walk.picture("chat-slides");
    hand::wait(1);
    walk.picture("chat");
}

}  // namespace

WALK(social) {
    Playground play({}, language);
    play.enterAsVeteran(42);
    hand::wait(1);
    picture("city");
    walkChat(*this);
}
