#include "battle/BattlePace.h"

#include "battle/BattleM.h"
#include "engine/Timers.h"

namespace {

constexpr double kGreatMoments = 2;
int held = 0;

}  // namespace

void BattlePace::follow() {
    timers::setTimeScale(held > 0 ? kGreatMoments : BattleM::getSpeed());
}

Handle BattlePace::hold(Owner& owner) {
    ++held;
    follow();
    return owner.own([] {
        --held;
        follow();
    });
}
