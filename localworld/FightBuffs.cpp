#include "localworld/FightField.h"

namespace localworld {

namespace {

bool isHarmful(const Buff& buff) {
    switch (buff.kind) {
        case Buff::Lower:
        case Buff::LowerPercent:
        case Buff::Poison:
        case Buff::Frozen:
        case Buff::Stunned:
        case Buff::Burning:
            return true;
        default:
            return false;
    }
}

/// What a buff does to the life of its bearer in each of his rounds.
int changeARound(const Combatant& bearer, const Buff& buff) {
    if (buff.attribute != Life) return 0;
    switch (buff.kind) {
        case Buff::Raise:
            return static_cast<int>(buff.strength);
        case Buff::RaisePercent:
            return static_cast<int>(bearer.most * buff.strength / 100);
        default:
            return -static_cast<int>(buff.strength);
    }
}

/// Ends every buff for which the test holds.
template <class Test>
void endBuffs(Combatant& bearer, Step& step, Test isOver) {
    for (const Buff& buff : bearer.buffs)
        if (isOver(buff)) step.endBuff(bearer, buff);
    std::erase_if(bearer.buffs, isOver);
}

}  // namespace

int Combatant::attribute(int id) const {
    const double base = fighter.attributes[id];
    double value = base;
    for (const Buff& buff : buffs) {
        if (buff.attribute != id) continue;
        const bool lowers = buff.kind == Buff::Lower || buff.kind == Buff::LowerPercent;
        const bool isAmount = buff.kind == Buff::Raise || buff.kind == Buff::Lower;
        value += (lowers ? -1 : 1) * (isAmount ? buff.strength : base * buff.strength / 100);
    }
    return std::max(1, static_cast<int>(value));
}

bool Combatant::has(Buff::Kind kind) const {
    return std::ranges::any_of(buffs, [&](const Buff& buff) { return buff.kind == kind; });
}

void sufferBuffs(Combatant& bearer, Step& step) {
    for (const Buff& buff : bearer.buffs) {
        const int amount = changeARound(bearer, buff);
        if (amount == 0 || !bearer.canBeReached()) continue;
        bearer.change(amount);
        step.sufferBuff(bearer, buff, amount);
    }
}

void countBuffs(Combatant& bearer, Step& step) {
    for (Buff& buff : bearer.buffs)
        if (!std::exchange(buff.isNew, false)) buff.rounds -= 1;
    endBuffs(bearer, step, [](const Buff& buff) { return buff.rounds <= 0; });
}

Buff makeBuff(const Ability& ability, int level, double attack) {
    Buff buff{ability.buff.kind, ability.buff.attribute, ability.id};
    buff.strength = ability.number("BuffParam11", level, attack);
    buff.rounds = std::max(1, ability.buff.rounds);
    // More life is a cure that is shared out over the rounds: nobody's maximum changes.
    if (buff.kind == Buff::RaisePercent && buff.attribute == Life) buff.strength /= buff.rounds;
    return buff;
}

void place(Combatant& bearer, const Buff& buff, bool duringOwnStep) {
    std::erase_if(bearer.buffs,
                  [&](const Buff& other) { return other.kind == buff.kind && other.skill == buff.skill; });
    bearer.buffs.push_back(buff);
    bearer.buffs.back().isNew = duringOwnStep;
}

void cleanse(Combatant& bearer, Step& step) {
    endBuffs(bearer, step, isHarmful);
}

int shielded(Combatant& target, int hit, Step& step) {
    for (Buff& buff : target.buffs) {
        if (hit == 0) break;
        if (buff.kind == Buff::Guard) {
            buff.strength -= 1;
            hit = 0;
        }
        if (buff.kind == Buff::Shield) {
            const int stopped = std::min(hit, static_cast<int>(buff.strength));
            buff.strength -= stopped;
            hit -= stopped;
        }
    }
    endBuffs(target, step, [](const Buff& buff) {
        return (buff.kind == Buff::Guard || buff.kind == Buff::Shield) && buff.strength < 1;
    });
    return hit;
}

}  // namespace localworld
