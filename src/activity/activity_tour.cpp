#include "activity/tests/Centre.h"

WALK(activity) {
    Playground play({}, language);
    centre::tourAll(*this, play.enterAsVeteran(28));
}
