#include "engine/Tour.h"
#include "tests/Playground.h"

WALK(tutorial) {
    Playground play({{"GAME_GUIDE", true}}, language);
    play.world.welcome = {};
    play.start();
    Playground::atLogIn();
    hand::tap("loginLoginBtn");
    hand::waitFor([] { return hand::see("UIGGWordByWord") != nullptr; });
    hand::wait(6);
    picture("story-begins");
    hand::wait(30);
    picture("story");
    hand::tap(Vec2{480, 320});
    Playground::inGame();
    hand::wait(2);
    picture("welcome");
    hand::tap(Vec2{480, 320});
    hand::wait(1);
    picture("banner");
    hand::tap(Vec2{480, 320});
    hand::wait(1);
    picture("first-name");
}
