#include "localworld/FightField.h"

namespace localworld {

namespace {

constexpr int kMostChance = 50;
constexpr int kDodgeShare = 5, kCritShare = 10, kBlockShare = 10;  // percent when both are equally good

/// The nearest foe stands in the same row, then in the next one, and in front before behind.
int distance(int place, int other) {
    const int rows = std::abs((place - 1) % 3 - (other - 1) % 3);
    return 2 * rows + (other > 3 ? 1 : 0);
}

/// By what a choice sorts its targets. It takes the smallest ones.
double rank(const Combatant& one, int choice, const Combatant* actor) {
    switch (choice) {
        case Ability::Target::Weakest:
            return static_cast<double>(one.life) / one.most;
        case Ability::Target::Strongest:
            return -one.attribute(Attack);
        default:
            return actor ? distance(actor->fighter.place, one.fighter.place) : one.fighter.place;
    }
}

/// Strikes one target, unless he dodges. Gives the loss that the record tells.
int strike(Field& field, Combatant& striker, Combatant& target, int loss, bool magic, Step& step) {
    const auto happens = [&](AttributeId own, AttributeId against, const Combatant& one, const Combatant& other,
                             int share) {
        const double chance = share * static_cast<double>(one.attribute(own)) / other.attribute(against);
        return field.dice.happens(std::min<double>(kMostChance, chance));
    };
    Step::Hit hit;
    if (happens(Dodge, Hit, target, striker, kDodgeShare) || evades(field, target, step)) {
        hit.dodged = true;
        step.hit(target, hit);
        return 0;
    }
    hit.critical = happens(Crit, DeCrit, striker, target, kCritShare);
    hit.blocked = happens(BlockChance, Break, target, striker, kBlockShare);
    if (hit.critical) loss = loss * 3 / 2;
    if (hit.blocked) loss = std::max(1, loss / 2);
    return land(target, loss, magic, hit, step);
}

void burnStriker(Combatant& striker, const Combatant& target, int loss, Step& step) {
    for (const Buff& buff : target.buffs) {
        const int amount = static_cast<int>(loss * buff.strength / 100);
        if (buff.kind != Buff::Flames || amount == 0 || !striker.canBeReached()) continue;
        striker.change(-amount);
        step.burnBack(striker, buff, -amount);
    }
}

void strikePlainly(Field& field, Combatant& actor, Step& step) {
    static const Ability::Target kNearest{true};
    const std::vector<Combatant*> targets = targetsOf(field, kNearest, actor.own, &actor);
    if (targets.empty()) return;
    Combatant& target = *targets.front();
    const int loss = strike(field, actor, target, plainDamage(actor, target, field.round), actor.magic, step);
    dropElements(field, actor.own, nullptr, step);
    burnStriker(actor, target, loss, step);
    answerAttack(field, actor, {{&target, loss}}, step);
}

void useSkill(Field& field, Combatant& actor, const Known& known, Step& step) {
    const Ability& skill = skillOf(known.id);
    step.useSkill(skill.id);
    std::vector<std::pair<Combatant*, int>> losses;
    for (Combatant* target : targetsOf(field, skill.target, actor.own, &actor)) {
        int loss = 0;
        if (skill.hurts) {
            const double strength = skill.number("HurtValue", known.level, actor.attribute(Attack));
            loss = damage(strength, *target, skill.defence, skill.magic, field.round);
            loss = strike(field, actor, *target, loss, skill.magic, step);
            losses.emplace_back(target, loss);
        }
        if (!skill.hurts || loss > 0) affect(field, &actor, *target, skill, known.level, loss, step);
    }
    dropElements(field, actor.own, &skill, step);
    answerAttack(field, actor, losses, step);
}

const Known* chooseSkill(const Side& side, const Combatant& actor) {
    const bool isAngry = actor.anger >= Combatant::kFullAnger;
    const Known* first = nullptr;
    for (const Known& known : actor.fighter.skills) {
        const Ability& skill = skillOf(known.id);
        if (!skill.isActive || !isOfUse(skill, side)) continue;
        if (skill.isUltimate && isAngry) return &known;
        const auto wait = actor.coolDowns.find(known.id);
        const bool isReady = wait == actor.coolDowns.end() || wait->second <= 0;
        if (!first && !skill.isUltimate && isReady) first = &known;
    }
    return first;
}

}  // namespace

int damage(double strength, const Combatant& target, int defence, bool magic, int round) {
    constexpr double kMost = 1e8;  // the record's numbers stay far below what a client accepts
    double loss = 2 * round * strength * strength / (strength + target.attribute(defence));
    if (target.fighter.immunity == (magic ? 1 : 2)) loss /= 4;
    const bool isWeak = target.life * 100.0 < target.fighter.weakBelow * static_cast<double>(target.most);
    if (isWeak) loss += loss * target.fighter.weakness / 100;
    return static_cast<int>(std::clamp(loss, 1.0, kMost));
}

int plainDamage(const Combatant& striker, const Combatant& target, int round) {
    return damage(striker.attribute(Attack), target, striker.magic ? MagicDefence : Armour, striker.magic, round);
}

int land(Combatant& target, int loss, bool magic, Step::Hit hit, Step& step) {
    if (target.fighter.immunity == (magic ? 1 : 2)) hit.immunity = target.fighter.immunity;
    hit.loss = shielded(target, loss, step);
    hit.blocked = hit.blocked || hit.loss == 0;  // or the player would see a blow without any reason for the 0
    hit.lifeBefore = target.life;
    target.change(-hit.loss);
    // A rune makes nobody angry. Otherwise a weak one would bring its team more harm than good.
    if (target.stands() && target.hasUltimate && !step.isRune()) hit.anger = target.angerOfHit;
    target.addAnger(hit.anger);
    step.hit(target, hit);
    return hit.loss;
}

void affect(Field& field, Combatant* actor, Combatant& target, const Ability& ability, int level, int loss,
            Step& step) {
    const double attack = actor ? actor->attribute(Attack) : 0;
    const int amount = static_cast<int>(ability.number(ability.effectColumn, level, attack));
    if (ability.effect == Ability::Drain && actor && loss / 100.0 * amount >= 1) {
        const int drunk = static_cast<int>(loss / 100.0 * amount);
        actor->change(drunk);
        step.addEffect(ability.effect, *actor, drunk);
    }
    if (ability.effect == Ability::Heal || ability.effect == Ability::Cleanse) {
        target.change(amount);
        step.addEffect(ability.effect, target, amount);
        if (ability.effect == Ability::Cleanse) cleanse(target, step);
    }
    if (ability.buff.kind == 0 || !target.canBeReached()) return;
    const Buff buff = makeBuff(ability, level, attack);
    const bool holds = buff.kind == Buff::Frozen || buff.kind == Buff::Stunned;
    if (holds && !field.dice.happens(buff.strength)) return;
    place(target, buff, &target == actor);
    step.addBuff(target, buff);
}

std::vector<Combatant*> targetsOf(Field& field, const Ability::Target& wanted, bool isOwn, Combatant* actor) {
    if (wanted.choice == Ability::Target::Oneself) return {actor};
    std::vector<Combatant*> found;
    for (Combatant& one : field.side(isOwn != wanted.foes).fighters)
        if (one.canBeReached()) found.push_back(&one);
    if (wanted.choice == Ability::Target::ByChance) {
        for (std::size_t left = found.size(); left > 1; --left)
            std::swap(found[left - 1], found[static_cast<std::size_t>(field.dice.below(static_cast<int>(left)))]);
    } else {
        std::ranges::stable_sort(found, {}, [&](const Combatant* one) { return rank(*one, wanted.choice, actor); });
    }
    // Who taunts draws whatever strikes a single target.
    if (wanted.foes && wanted.count == 1)
        std::stable_partition(found.begin(), found.end(), [](const Combatant* one) { return one->has(Buff::Taunt); });
    found.resize(std::min(found.size(), static_cast<std::size_t>(wanted.count)));
    return found;
}

bool isOfUse(const Ability& ability, const Side& side) {
    return !ability.heals ||
           std::ranges::any_of(side.fighters, [](const Combatant& one) { return one.stands() && one.life < one.most; });
}

void act(Field& field, Combatant& actor, Step& step) {
    const Known* known = chooseSkill(field.side(actor.own), actor);
    if (actor.hasUltimate) {
        const bool isUltimate = known && skillOf(known->id).isUltimate;
        const int change = isUltimate ? -Combatant::kFullAnger : actor.angerOfAttack;
        actor.addAnger(change);
        step.addAnger(change);
    }
    if (!known) return strikePlainly(field, actor, step);
    actor.coolDowns[known->id] = skillOf(known->id).coolDown;
    useSkill(field, actor, *known, step);
}

}  // namespace localworld
