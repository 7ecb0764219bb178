#include "battle/Account.h"

#include "catalogue/AttribM.h"

#include <algorithm>
#include <cstdint>

namespace {

using Record = BattleRecord;
using Kind = Record::Kind;

constexpr std::int64_t kMostLife = 1'000'000'000;
// Kinds of buffs that change life in a way of their own
constexpr int kRaise = 1, kLower = 4, kHeal = 7, kHurt = 10, kTransfer = 16;

/// Adds up one step.
class Count {
public:
    Count(std::map<FighterId, Account::Fighter>& fighters, const Record::Step& step)
        : fighters_(fighters), step_(step) {}

    StepAmounts all() {
        countBuffEffects(step_.before, Cause::Before, {}, 0);
        countActorAnger();
        for (std::size_t i = 0; i < step_.hits.size(); ++i) countHit(i);
        countEffects(step_.effects, {});
        countBuffEffects(step_.buffEffects, Cause::BuffEffect, {}, step_.actor());
        for (std::size_t i = 0; i < step_.passives.size(); ++i) countPassive(i);
        if (step_.transferEnd) countTransferEnd(*step_.transferEnd);
        return std::move(sum_);
    }

private:
    struct Change {
        FighterId who;
        std::int64_t change;
        bool gain = false, flinches = false;
    };

    Account::Fighter* find(FighterId who) {
        auto found = fighters_.find(who);
        return found == fighters_.end() ? nullptr : &found->second;
    }

    void apply(const Cause& cause, const Change& change) {
        Account::Fighter* fighter = find(change.who);
        // Whoever has fallen can only gain.
        if (!fighter || (fighter->life == 0 && !(change.gain && change.change > 0))) return;
        const bool stood = fighter->life > 0;
        fighter->life = static_cast<int>(
            std::clamp<std::int64_t>(fighter->life + change.change, 0, std::max(fighter->fullLife, 0)));
        if (fighter->life == 0) fighter->anger = 0;
        Amount& amount = note(cause, change.who, *fighter);
        amount.number = static_cast<int>(change.change);
        amount.gain = change.gain;
        amount.flinches = change.flinches;
        amount.falls = stood && fighter->life == 0;
        amount.rises = !stood && fighter->life > 0;
        if (amount.falls) amount.rebirth = findRebirth(change.who);
    }
    void lose(const Cause& cause, FighterId who, int change) { apply(cause, {who, change}); }
    void gain(const Cause& cause, FighterId who, int change) { apply(cause, {who, change, true}); }
    void strike(const Cause& cause, FighterId who, int change) { apply(cause, {who, change, false, true}); }

    Amount& note(const Cause& cause, FighterId who, const Account::Fighter& fighter) {
        return sum_.amounts.emplace_back(Amount{
            .cause = cause, .who = who, .life = fighter.life, .fullLife = fighter.fullLife, .anger = fighter.anger});
    }

    /// Changes a fighter's maximum. A rise lifts his life too while the buff begins; whatever exceeds the new maximum
    /// is lost.
    void changeFullLife(const Cause& cause, FighterId who, int change, bool begins) {
        Account::Fighter* fighter = find(who);
        if (!fighter) return;
        fighter->fullLife =
            static_cast<int>(std::clamp<std::int64_t>(std::int64_t{fighter->fullLife} + change, 0, kMostLife));
        const int excess = fighter->life - fighter->fullLife;
        if (change > 0 && begins && fighter->life > 0) return gain(cause, who, change);
        if (excess > 0) return begins ? strike(cause, who, -excess) : lose(cause, who, -excess);
        note(cause, who, *fighter);
    }

    void countActorAnger() {
        Account::Fighter* actor = find(step_.actor());
        if (actor && actor->life > 0) sum_.actorAnger = addAnger(*actor, step_.anger);
    }
    static int addAnger(Account::Fighter& fighter, int change) {
        return fighter.anger = std::clamp(fighter.anger + change, 0, kFullAnger);
    }

    void countHit(std::size_t entry) {
        const Record::Hit& hit = step_.hits[entry];
        Account::Fighter* target = find(hit.target);
        if (hit.dodged || !target || target->life == 0) return;
        addAnger(*target, hit.anger);
        strike({Cause::Hit, entry}, hit.target, hit.change);
    }

    void countEffects(const std::vector<Record::SkillEffect>& effects, std::optional<std::size_t> passive) {
        const std::optional<std::size_t> blow = passive ? blowOf(step_.passives[*passive]) : std::nullopt;
        bool over = false;
        for (std::size_t i = 0; i < effects.size(); ++i) {
            const Record::SkillEffect& effect = effects[i];
            const Cause cause{Cause::Effect, i, passive};
            if (i == blow)
                strike(cause, effect.target, effect.change);
            else if (!over)
                over = !countEffect(cause, effect);
        }
    }

    /// Gives false when neither this effect nor those behind it count.
    bool countEffect(const Cause& cause, const Record::SkillEffect& effect) {
        switch (effect.kind) {
            case Kind::Vampire:
                gain(cause, effect.source, effect.change);
                break;
            case Kind::Recover:
            case Kind::Relive:
            case Kind::DevourDeBuff:
            case Kind::Recover2:
                gain(cause, effect.target, effect.change);
                break;
            case Kind::Transfer:
                strike(cause, effect.target, effect.change);
                break;
            case Kind::HurtFriend:
                if (isOwn(effect.source) != isOwn(effect.target)) return false;
                lose(cause, effect.target, effect.change);
                break;
            case Kind::DevourBuff:
            case Kind::Sacrifice:
                lose(cause, effect.target, effect.change);
                break;
            // `countEffects` counts the blow of a passive. Nobody else strikes one of these.
            case Kind::Rebound:
            case Kind::AttackBack:
            case Kind::ChaseAttack:
            case Kind::CopySkill:
                break;
        }
        return true;
    }

    void countBuffEffects(const std::vector<Record::BuffEffect>& effects, Cause::List list,
                          std::optional<std::size_t> passive, FighterId caster) {
        for (std::size_t i = 0; i < effects.size(); ++i) countBuffEffect({list, i, passive}, effects[i], caster);
    }

    void countBuffEffect(const Cause& cause, const Record::BuffEffect& effect, FighterId caster) {
        const bool life = effect.attribute == AttribM::HP;
        if (effect.buff >= kRaise && effect.buff <= kLower) {
            if (life) apply(cause, {effect.target, effect.change, effect.buff < 3});
        } else if (effect.buff == kHeal) {
            gain(cause, effect.target, effect.change);
        } else if (effect.buff == kHurt) {
            lose(cause, effect.target, effect.change);
        } else if (effect.buff == kTransfer) {
            if (caster == 0) return;
            changeFullLife(cause, caster, -effect.change, true);
            changeFullLife(cause, effect.target, effect.change, true);
            lose(cause, effect.target, effect.change);
        } else if (life) {
            const bool lost = effect.buff == 23 || effect.buff == 24 || effect.change <= 0;
            apply(cause, {effect.target, effect.change, !lost});
        }
    }

    void countPassive(std::size_t number) {
        const Record::Passive& passive = step_.passives[number];
        const Account::Fighter* owner = find(passive.owner);
        const bool rises = std::ranges::find(rebirths_, number) != rebirths_.end();
        const bool plays = owner && (owner->life > 0 || rises) && !(passive.effects.empty() && passive.buffs.empty());
        sum_.passivePlays.push_back(plays);
        if (!plays) return;
        countEffects(passive.effects, number);
        countBuffEffects(passive.buffEffects, Cause::BuffEffect, number, passive.owner);
    }

    /// Finds the passive by which a fighter who has just fallen gets up again.
    std::optional<std::size_t> findRebirth(FighterId fallen) {
        for (std::size_t i = sum_.passivePlays.size(); i < step_.passives.size(); ++i) {
            const Record::Passive& passive = step_.passives[i];
            const bool lifts = std::ranges::any_of(passive.effects, [&](auto& effect) {
                return effect.kind == Kind::Relive && effect.target == fallen && effect.change > 0;
            });
            if (passive.owner != fallen || !lifts) continue;
            rebirths_.push_back(i);
            return i;
        }
        return {};
    }

    void countTransferEnd(const Record::TransferEnd& end) {
        if (end.gainer != 0) changeFullLife({Cause::TransferEnd}, end.gainer, end.change, false);
        changeFullLife({Cause::TransferEnd}, end.target, -end.change, false);
    }

    std::map<FighterId, Account::Fighter>& fighters_;
    const Record::Step& step_;
    StepAmounts sum_;
    std::vector<std::size_t> rebirths_;
};

}  // namespace

std::optional<std::size_t> blowOf(const BattleRecord::Passive& passive) {
    if (passive.effects.empty()) return {};
    // A passive that also hurts a friend names its target second.
    const std::size_t named = passive.effects[0].kind == Kind::HurtFriend && passive.effects.size() > 1 ? 1 : 0;
    switch (passive.effects[named].kind) {
        case Kind::Rebound:
        case Kind::AttackBack:
        case Kind::Transfer:
        case Kind::ChaseAttack:
        case Kind::CopySkill:
            return named;
        default:
            return {};
    }
}

Account::Account(const BattleRecord::Wave& wave) {
    for (bool own : {true, false})
        for (const BattleRecord::Fighter& fighter : wave.team(own).fighters)
            fighters_[fighterId(own, fighter.place)] = {fighter.life, fighter.fullLife, fighter.anger};
}

StepAmounts Account::take(const BattleRecord::Step& step) {
    return Count(fighters_, step).all();
}
