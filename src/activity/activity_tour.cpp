#include "activity/tests/Centre.h"

WALK(activity) {
    Playground play({}, language);
    localworld::Player& player = play.enterAsVeteran(28);
    centre::tourAll(*this, play, player);
}
