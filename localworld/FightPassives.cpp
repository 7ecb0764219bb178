#include "localworld/FightField.h"

namespace localworld {

namespace {

/// Calls the function with every skill that waits for the event, in their order.
template <class Answer>
void forSkills(const Combatant& owner, Ability::Event event, const Answer& answer) {
    for (const Known& known : owner.fighter.skills)
        if (const Ability& skill = skillOf(known.id); skill.event == event) answer(skill, known.level);
}

/// A passive skill's blow. The record has no place for dodging it, so it always lands.
void strikeBack(Combatant& owner, const Ability& skill, Combatant& target, int loss, Step& step) {
    if (loss < 1) return;
    target.change(-loss);
    step.addPassive(owner, skill.id, skill.effect, target, -loss);
}

void answerHit(Field& field, Combatant& owner, Combatant& striker, int loss, Step& step) {
    forSkills(owner, Ability::Event::IsHit, [&](const Ability& skill, int level) {
        if (!step.hasRoomForPassive()) return;
        const double share = skill.number("SkillEffectParam1", level);
        if (skill.effect == Ability::Thorns && striker.canBeReached())
            strikeBack(owner, skill, striker, static_cast<int>(loss * share / 100), step);
        if (skill.effect == Ability::Counter && striker.canBeReached() && field.dice.happens(share))
            strikeBack(owner, skill, striker, plainDamage(owner, striker, field.round), step);
        if (skill.buff.kind == Buff::Guard && field.dice.happens(skill.number("Rate", level))) {
            const Buff guard = makeBuff(skill, level, 0);
            place(owner, guard, false);
            step.addPassive(owner, skill.id, guard);
        }
    });
}

void followUp(Field& field, Combatant& striker, int loss, Step& step) {
    forSkills(striker, Ability::Event::HasAttacked, [&](const Ability& skill, int level) {
        if (!step.hasRoomForPassive()) return;
        const double share = skill.number("SkillEffectParam1", level);
        if (skill.effect == Ability::Drain) {
            const int drunk = static_cast<int>(loss * share / 100);
            if (drunk < 1) return;
            striker.change(drunk);
            step.addPassive(striker, skill.id, skill.effect, striker, drunk);
        }
        if (skill.effect == Ability::Chase && field.dice.happens(share)) {
            const std::vector<Combatant*> targets = targetsOf(field, skill.target, striker.own, &striker);
            if (targets.empty()) return;
            Combatant& target = *targets.front();
            strikeBack(striker, skill, target, plainDamage(striker, target, field.round), step);
        }
    });
}

}  // namespace

void riseAgain(Field& field, Step& step) {
    for (Side* side : {&field.own, &field.foes})
        for (Combatant& fallen : side->fighters)
            forSkills(fallen, Ability::Event::Falls, [&](const Ability& skill, int level) {
                if (skill.effect != Ability::Rebirth || !fallen.fell || fallen.stands() || !step.hasRoomForPassive())
                    return;
                if (fallen.rebirths >= static_cast<int>(skill.number("SkillEffectParam2", level))) return;
                const double share = skill.number("SkillEffectParam1", level);
                const int life = std::max(1, static_cast<int>(fallen.most * share / 100));
                fallen.rebirths += 1;
                fallen.change(life);
                step.addPassive(fallen, skill.id, skill.effect, fallen, life);
            });
}

bool evades(Field& field, Combatant& target, Step& step) {
    bool hasEvaded = false;
    forSkills(target, Ability::Event::IsHit, [&](const Ability& skill, int level) {
        if (skill.buff.attribute != Dodge || hasEvaded || !step.hasRoomForPassive()) return;
        if (!field.dice.happens(skill.number("Rate", level))) return;
        const Buff buff = makeBuff(skill, level, 0);
        place(target, buff, false);
        step.addPassive(target, skill.id, buff);
        hasEvaded = true;
    });
    return hasEvaded;
}

void answerAttack(Field& field, Combatant& striker, const std::vector<std::pair<Combatant*, int>>& losses, Step& step) {
    riseAgain(field, step);
    int all = 0;
    for (auto& [target, loss] : losses) {
        all += loss;
        if (loss == 0 || !target->canBeReached()) continue;
        answerHit(field, *target, striker, loss, step);
        riseAgain(field, step);
    }
    if (all == 0 || !striker.canBeReached()) return;
    followUp(field, striker, all, step);
    riseAgain(field, step);
}

}  // namespace localworld
