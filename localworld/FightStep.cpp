#include "localworld/FightStep.h"

#include "localworld/Abilities.h"
#include "localworld/FightField.h"

#include <algorithm>

namespace localworld {

namespace {

// The record names a fighter by his side and his place.
Value info(std::initializer_list<int> numbers) {
    Value list = Value::list();
    for (const int number : numbers) list.push(number);
    return {{"Info", list}};
}

Value buffChange(const Combatant& bearer, const Buff& buff) {
    return info({bearer.own, bearer.fighter.place, buff.kind, buff.attribute, buff.skill});
}

void setList(Value& object, const char* count, const char* name, const Value& list) {
    object.set(count, list.size()).set(name, list);
}

Value passive(const Combatant& owner, int skill, const Value& effects, const Value& added) {
    Value entry = info({owner.own, owner.fighter.place, skill});
    setList(entry, "SEffectNum", "SEffectInfo", effects);
    setList(entry, "BuffENum", "BuffEInfo", Value::list());
    setList(entry, "AddBuffNum", "AddBuffInfo", added);
    return entry;
}

}  // namespace

void Step::sufferBuff(const Combatant& bearer, const Buff& buff, int amount) {
    suffered_.push(info({bearer.own, bearer.fighter.place, buff.kind, buff.attribute, amount, 0}));
}

void Step::hit(const Combatant& target, const Hit& hit) {
    // A skill that strikes several times wounds as often. The last wound is the deepest, and nobody falls before it.
    const int before = kind_ == Skill && !hit.dodged ? skillOf(skill_).blows - 1 : 0;
    const int part = before > 0 ? std::min(hit.loss / (before + 2), (hit.lifeBefore - 1) / before) : 0;
    int left = hit.loss;
    for (int i = 0; i < before && part > 0; ++i, left -= part)
        hits_.push(info({target.own, target.fighter.place, Life, -part, 0, 0, 0, hit.blocked, 0, hit.immunity, 0}));
    hits_.push(info({target.own, target.fighter.place, hit.dodged ? 0 : Life, -left, 0, hit.dodged, hit.critical,
                     hit.blocked, 0, hit.immunity, hit.anger}));
}

void Step::addEffect(int effect, const Combatant& target, int amount) {
    effects_.push(info({own_, place_, effect, target.own, target.fighter.place, amount, 0}));
}

void Step::burnBack(const Combatant& striker, const Buff& flames, int amount) {
    burns_.push(info({striker.own, striker.fighter.place, flames.kind, Life, amount, 0}));
}

void Step::addBuff(const Combatant& bearer, const Buff& buff) {
    added_.push(buffChange(bearer, buff));
}

void Step::endBuff(const Combatant& bearer, const Buff& buff) {
    ended_.push(buffChange(bearer, buff));
}

void Step::addElements(int element, int count) {
    // The player picks his own ones up from the field; foes have theirs at once.
    gained_.push(info({own_, element, count, own_}));
}

void Step::spendElements(int element, int count) {
    spent_.push(info({own_, element, count, 0}));
}

void Step::addPassive(const Combatant& owner, int skill, int effect, const Combatant& target, int amount) {
    const Value told = info({owner.own, owner.fighter.place, effect, target.own, target.fighter.place, amount, 0});
    passives_.push(passive(owner, skill, Value::list({told}), Value::list()));
}

void Step::addPassive(const Combatant& owner, int skill, const Buff& buff) {
    passives_.push(passive(owner, skill, Value::list(), Value::list({buffChange(owner, buff)})));
}

Value Step::toValue(int round) const {
    Value action = Value::object();
    if (kind_ == Blow) {
        // A plain blow has one hit, not a list. Without one it names nobody.
        action.set("AttCNum", hits_.size());
        action.set("AttCInfo", hits_.empty() ? info({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}) : hits_[0]);
    } else {
        action.set("SkillID", skill_);
        setList(action, "AttCNum", "AttCInfo", hits_);
    }
    setList(action, "SEffectNum", "SEffectInfo", effects_);
    setList(action, "BuffENum", "BuffEInfo", burns_);
    setList(action, "PSNum", "PSInfo", passives_);
    setList(action, "AddBuffNum", "AddBuffInfo", added_);
    setList(action, "RuneEleNum", "RuneEleInfo", gained_);
    setList(action, "DecRuneEleNum", "DecRuneEleInfo", spent_);

    Value step{{"RoundIdx", round},   {"MyFlag", own_ ? 1 : 0}, {"FomtIdx", place_},
               {"AttackType", kind_}, {"AngryNum", anger_},     {"AttackInfo", action}};
    setList(step, "BuffENum", "BuffEInfo", suffered_);
    setList(step, "ClrBuffEN", "ClrBuffEI", Value::list());
    setList(step, "ClrBuffNum", "ClrBuffInfo", ended_);
    return step;
}

}  // namespace localworld
