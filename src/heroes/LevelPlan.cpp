#include "heroes/LevelPlan.h"

#include "catalogue/HeroM.h"

#include <algorithm>

bool LevelPlan::isFullFor(const Potion& potion) const {
    return nLevel > teamLevel_ || (nLevel == teamLevel_ && nExp + potion.value > HeroM::getHeroNextLvExp(nLevel));
}

LevelPlan::Refusal LevelPlan::add(Potion& potion) {
    const Refusal refusal{.noneLeft = potion.nNum <= 0, .levelFull = isFullFor(potion)};
    if (!refusal) use(potion, 1);
    return refusal;
}

LevelPlan::Refusal LevelPlan::addAll(Potion& potion) {
    if (isFullFor(potion)) return {.levelFull = true};
    const int room = HeroM::getHeroMaxLvNeedExp(nLevel, teamLevel_ + 1) - nExp;
    use(potion, std::min(potion.nNum, std::max(room, 0) / potion.value));
    return {};
}

bool LevelPlan::takeBack(Potion& potion) {
    if (potion.nUseNum <= 0) return false;
    use(potion, -1);
    return true;
}

void LevelPlan::use(Potion& potion, int count) {
    potion.nNum -= count;
    potion.nUseNum += count;
    nAddExp += count * potion.value;
    nExp += count * potion.value;
    for (int needed = HeroM::getHeroNextLvExp(nLevel); needed != 0 && nExp >= needed;
         needed = HeroM::getHeroNextLvExp(nLevel)) {
        nExp -= needed;
        nLevel += 1;
    }
    while (nExp < 0) {
        nLevel -= 1;
        nExp += HeroM::getHeroNextLvExp(nLevel);
    }
}
