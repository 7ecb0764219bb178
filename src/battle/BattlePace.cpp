#include "battle/BattlePace.h"

#include "battle/BattleM.h"
#include "engine/Timers.h"
#include "framework/ResM.h"

namespace {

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

std::string BattlePace::soundFor(const std::string& sound) {
    const std::string faster = sound + kFaster;
    return BattleM::speedIndex() > 1 && res::has("sounds", faster) ? faster : sound;
}
