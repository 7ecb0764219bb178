#include "localworld/Fight.h"

#include "db/DB.h"
#include "localworld/FightField.h"

namespace localworld {

namespace {

constexpr int kMostSteps = 40;  // of a wave

const Value& modelOf(const Fighter& fighter) {
    const Table& heroes = DB::getTable("heroprop");
    if (fighter.kind <= kLastHero) return heroes[fighter.kind];
    return heroes[DB::getTable("monsterprop").find("ID", fighter.kind)["ModelID"].integer()];
}

Side makeSide(const Team& team, bool isOwn) {
    Side side;
    for (const Fighter& fighter : team.fighters)
        if (fighter.life() > 0) side.fighters.emplace_back(fighter, isOwn);
    side.runes = team.runes;
    return side;
}

/// Whose turn it is: the fastest of those who haven't acted in this round. Nothing when the round is over.
Combatant* nextActor(Field& field, const std::vector<const Combatant*>& done) {
    std::vector<Combatant*> fastest;
    for (Side* side : {&field.own, &field.foes})
        for (Combatant& one : side->fighters) {
            if (!one.stands() || std::ranges::find(done, &one) != done.end()) continue;
            const int lead = fastest.empty() ? 1 : one.attribute(Speed) - fastest.front()->attribute(Speed);
            if (lead > 0) fastest.clear();
            if (lead >= 0) fastest.push_back(&one);
        }
    if (fastest.empty()) return nullptr;
    return fastest[static_cast<std::size_t>(field.dice.below(static_cast<int>(fastest.size())))];
}

Step takeTurn(Field& field, Combatant& actor) {
    Step step(Step::Blow, actor.own, actor.fighter.place);
    for (auto& [skill, wait] : actor.coolDowns) wait -= 1;
    sufferBuffs(actor, step);
    if (actor.fell)
        riseAgain(field, step);
    else if (!actor.has(Buff::Frozen) && !actor.has(Buff::Stunned))
        act(field, actor, step);
    if (actor.stands()) countBuffs(actor, step);
    return step;
}

/// Writes a step down. Gives false when the wave is over with it.
bool finish(Field& field, const Step& step) {
    field.steps.push(step.toValue(field.round));
    for (Side* side : {&field.own, &field.foes})
        for (Combatant& one : side->fighters) {
            one.fell = false;
            if (!one.stands()) one.buffs.clear();
        }
    return field.own.stands() && field.foes.stands() && field.steps.size() < kMostSteps;
}

bool fightRound(Field& field) {
    field.round += 1;
    for (const bool isOwn : {true, false}) beginRound(field.side(isOwn));
    for (const bool isOwn : {true, false})
        if (const std::optional<Step> step = strikeWithRune(field, isOwn))
            if (!finish(field, *step)) return false;
    std::vector<const Combatant*> done;
    while (Combatant* actor = nextActor(field, done)) {
        done.push_back(actor);
        if (!finish(field, takeTurn(field, *actor))) return false;
    }
    return true;
}

Value teamValue(const Team& team, const Side& side) {
    Value fighters = Value::list(), runes = Value::list(), charges = Value::list(), elements = Value::list();
    for (const Combatant& one : side.fighters) {
        const Fighter& who = one.fighter;
        if (!one.stands()) continue;
        fighters.push({{"KindID", who.kind},
                       {"Level", who.level},
                       {"FomtIdx", who.place},
                       {"Attr2", who.attributes.block().set("HP", one.life).set("FullHp", one.most)},
                       {"State", who.immunity},
                       {"Color", who.color},
                       {"Star", who.star},
                       {"IniAngry", one.anger},
                       {"AngryFlag", one.hasUltimate ? 1 : 0}});
    }
    for (auto& [slot, rune] : side.runes) runes.push({{"RuneID", rune.id}, {"FmtIdx", slot}});
    for (const int charge : side.charges) charges.push(charge);
    for (const int count : side.elements) elements.push(count);
    return {{"PlayerID", team.player},   {"DispName", team.name},     {"PlayerLevel", team.level},
            {"PlayerPower", team.power}, {"ObjNum", fighters.size()}, {"ObjInfo", fighters},
            {"RuneNum", runes.size()},   {"RuneInfo", runes},         {"RuneCD", charges},
            {"EleInfo", elements}};
}

Value livesLeft(const Side& side) {
    Value lives = Value::list();
    for (const Combatant& one : side.fighters)
        lives.push({{"KindID", one.fighter.kind}, {"FomtIdx", one.fighter.place}, {"HP", one.life}});
    return lives;
}

/// Gives the fighters of a side, each with the life that he lacks now.
std::vector<Fighter> leave(const Side& side) {
    std::vector<Fighter> fighters;
    for (const Combatant& one : side.fighters)
        fighters.push_back(one.fighter), fighters.back().lost = one.most - one.life;
    return fighters;
}

/// Who goes on into the next wave brings everything but his buffs. What lies on the ground stays behind.
void endWave(Side& side) {
    for (Combatant& one : side.fighters) one.buffs.clear();
    side.dropped = {};
}

}  // namespace

Combatant::Combatant(const Fighter& who, bool isOwn)
    : fighter(who), own(isOwn), life(who.life()), most(who.attributes[Life]) {
    const Value& model = modelOf(fighter);
    magic = model["AttackStyle"].truth();
    angerOfAttack = model["Angry"].integer();
    angerOfHit = model["BeAngry"].integer();
    for (const Known& known : fighter.skills) {
        const Ability& skill = skillOf(known.id);
        hasUltimate = hasUltimate || (skill.isActive && skill.isUltimate);
    }
}

void Combatant::change(int amount) {
    life = std::clamp(life + amount, 0, most);
    if (life > 0) return;
    fell = true;
    anger = 0;
}

void Combatant::addAnger(int points) {
    if (stands()) anger = std::clamp(anger + points, 0, kFullAnger);
}

bool Side::stands() const {
    return std::ranges::any_of(fighters, &Combatant::stands);
}

Fight decide(const Team& own, const std::vector<Team>& waves, std::uint32_t seed) {
    Fight fight;
    Field field{makeSide(own, true), {}, Dice(seed)};
    Value told = Value::list();
    for (const Team& wave : waves) {
        field.foes = makeSide(wave, false);
        field.round = 0;
        field.steps = Value::list();
        Value entry{{"MyInfo", teamValue(own, field.own)}, {"EnInfo", teamValue(wave, field.foes)}};
        while (field.own.stands() && field.foes.stands() && fightRound(field)) {
        }
        fight.won = field.own.stands() && !field.foes.stands();
        fight.rounds += field.round;
        endWave(field.own);
        entry.set("BRet", fight.won ? 0 : 1).set("AddBuffNum", 0).set("AddBuffInfo", Value::list());
        entry.set("RoundN", field.steps.size()).set("BattleInfo", field.steps);
        entry.set("MyHeroInfo", livesLeft(field.own)).set("EnHeroInfo", livesLeft(field.foes));
        told.push(entry);
        if (!fight.won) break;
    }
    for (const Combatant& one : field.own.fighters)
        if (!one.stands()) fight.fallen.insert(one.fighter.kind);
    if (fight.won) fight.stars = 3 - std::min(2, static_cast<int>(fight.fallen.size()));
    fight.own = leave(field.own);
    fight.foes = leave(field.foes);
    fight.record = {{"BattleNum", told.size()}, {"BattleIf", told}};
    return fight;
}

}  // namespace localworld
