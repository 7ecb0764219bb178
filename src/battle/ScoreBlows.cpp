#include "battle/Rehearsal.h"

// When blows, buffs and effects of a skill are seen, and how those whom they reach answer.

namespace {

using Kind = BattleRecord::Kind;

constexpr double kDodge = 2, kFade = 1.5;

bool heals(Kind kind) {
    return kind == Kind::Recover || kind == Kind::Recover2 || kind == Kind::DevourDeBuff;
}

}  // namespace

/// Strikes all targets at a frame of the movement. The last strike also lands what the earlier ones have left.
void Rehearsal::strike(const DeedPtr& deed, const Strike& strike) {
    if (!strike.last) return bringBuffs(*deed, strike.buff);
    if (*strike.last && deed->targets.empty()) bringBuffs(*deed, strike.buff);
    double used = 0;
    for (std::size_t i = 0; i < deed->targets.size(); ++i) {
        const FighterId target = deed->targets[i];
        std::deque<Cause>& left = deed->blows[target];
        std::vector<Cause> blows;
        while (!left.empty() && (*strike.last || blows.empty())) {
            blows.push_back(left.front());
            left.pop_front();
        }
        const bool hurt = deed->hurt.count(target) > 0;
        double landing = 0;
        if (strike.bullet && (hurt || !strike.bullet->onlyHurt)) {
            const cue::Fly fly{deed->who, target, deed->own, *strike.bullet};
            after(used, Waits::Nothing, [this, fly] { show(fly); });
            landing = used + strike.bullet->ttime;
            if (strike.bullet->dis) used = landing;
        }
        if (strike.hit && strike.hit->instant) landing = 0;
        after(landing, Waits::Next,
              [this, deed, strike, i, target, blows] { land(deed, strike, i == 0, target, blows); });
    }
}

void Rehearsal::land(const DeedPtr& deed, const Strike& strike, bool first, FighterId target,
                     const std::vector<Cause>& blows) {
    if (strike.hit && isSeen(*strike.hit, *deed, target)) show(cue::Shine{target, *strike.hit});
    auto resolve = [this, deed, strike, first, blows] {
        if (*strike.last && first) bringBuffs(*deed, strike.buff);
        for (const Cause& blow : blows) showBlow(blow);
    };
    if (strike.delay == 0) return resolve();
    after(strike.delay, Waits::Next, resolve);
}

bool Rehearsal::isSeen(const Impact& impact, const Deed& deed, FighterId target) const {
    const bool hurt = deed.hurt.count(target) > 0;
    if (!impact.onlyWounded) return hurt || !impact.onlyHurt;
    // The head of whoever falls is soon somewhere else.
    const bool falls = std::ranges::any_of(
        amounts_.amounts, [target](const Amount& amount) { return amount.who == target && amount.falls; });
    return hurt && !dodges(target) && !(falls && impact.at == Impact::At::Head);
}

void Rehearsal::showBlow(const Cause& cause) {
    if (cause.list == Cause::Hit) {
        const BattleRecord::Hit& hit = step_.hits[cause.entry];
        if (hit.dodged) {
            show(cue::Word{cue::Word::Dodge, hit.target});
            return after(kDodge, Waits::Next);
        }
        if (hit.blocked) show(cue::Word{cue::Word::Block, hit.target});
        if (hit.immunity == 1) show(cue::Word{cue::Word::MImmune, hit.target});
        if (hit.immunity == 2) show(cue::Word{cue::Word::PImmune, hit.target});
    }
    arrive(cause);
}

/// Shows the buffs that an action brings, and what buffs do at that moment.
void Rehearsal::bringBuffs(Deed& deed, const std::optional<BuffLook>& look) {
    if (std::exchange(deed.broughtBuffs, true)) return;
    for (std::size_t i = 0; i < deed.buffEffects.size(); ++i) arrive({Cause::BuffEffect, i, deed.passive});
    for (const BattleRecord::Buff& buff : deed.buffs) show(cue::BuffBegins{buff, look, deed.own});
    if (!deed.passive) dropElements(deed.targets.empty() ? deed.who : deed.targets.front());
}

void Rehearsal::showEffects(Deed& deed, const Look& look) {
    if (std::exchange(deed.showedEffects, true)) return;
    const std::optional<std::size_t> blow = deed.passive ? blowOf(step_.passives[*deed.passive]) : std::nullopt;
    const std::vector<FighterId> targets = step_.targets();
    for (std::size_t i = 0; i < deed.effects.size(); ++i) {
        const BattleRecord::SkillEffect& effect = deed.effects[i];
        const FighterId lit = effect.kind == Kind::Transfer && !targets.empty() ? targets.front() : effect.target;
        if (i != blow) arrive({Cause::Effect, i, deed.passive});
        if (!look.animation.empty())
            show(cue::Shine{lit, {.look = look, .zorder = 100}});
        else if (heals(effect.kind))
            show(cue::Shine{lit, {.look = {"e_recover", "e_recover"}, .zorder = 100}});
        if (effect.kind == Kind::DevourBuff || effect.kind == Kind::DevourDeBuff)
            for (const BattleRecord::Buff& ended : step_.ended)
                if (ended.target == effect.target) show(cue::BuffEnds{ended});
        if (i == 0) dropElements(lit);
    }
}

/// Shows at once whatever a movement hasn't brought until its end.
void Rehearsal::finish(Deed& deed) {
    for (auto& [target, left] : deed.blows)
        for (; !left.empty(); left.pop_front()) showBlow(Cause(left.front()));
    showEffects(deed, {});
    bringBuffs(deed, {});
}

void Rehearsal::dropElements(FighterId at) {
    if (!step_.gained.empty() && !std::exchange(elementsDropped_, true)) show(cue::Elements{step_.gained, at});
}

/// An amount has reached its fighter. It is shown as soon as all those are that the server counted before it.
void Rehearsal::arrive(const Cause& cause) {
    std::set<FighterId> reached;
    for (std::size_t i = 0; i < amounts_.amounts.size(); ++i) {
        if (arrived_[i] || !(amounts_.amounts[i].cause == cause)) continue;
        arrived_[i] = true;
        reached.insert(amounts_.amounts[i].who);
    }
    for (FighterId who : reached) flush(who);
}

void Rehearsal::flush(FighterId who) {
    auto queue = queues_.find(who);
    if (queue == queues_.end()) return;
    while (!queue->second.empty() && arrived_[queue->second.front()]) {
        const Amount& amount = amounts_.amounts[queue->second.front()];
        queue->second.pop_front();
        reveal(amount);
    }
}

void Rehearsal::reveal(const Amount& amount) {
    const bool hit = amount.cause.list == Cause::Hit;
    // The blow does nothing to whoever has stepped aside of it.
    if (amount.who == dodger_ && hit && amount.number == 0) return;
    show(cue::Life{amount, hit && step_.hits[amount.cause.entry].critical});
    Figure& figure = figures_[amount.who];
    if (amount.falls) return fall(amount);
    if (amount.rises) {
        figure.fallen = false;
        figure.then = nullptr;
        if (figure.doing == Doing::Acting) return;  // he gets up by himself
        figure.movement = nullptr;
        figure.away = false;
        show(cue::Fade{amount.who, false});
        return becomeFree(amount.who);
    }
    if (amount.flinches) flinch(amount.who);
}

/// A blow interrupts whatever somebody does, unless he still has to strike.
void Rehearsal::flinch(FighterId who) {
    Figure& figure = figures_[who];
    if (figure.fallen || (figure.movement && figure.movement->hasStrikesLeft()) || who == paused_) return;
    if (who == step_.actor() && actionOver_) countered_ = true;
    if (figure.doing == Doing::Flinching) figure.movement = nullptr;
    cut(figure);
    begin(who, Doing::Flinching, "hurt", {}, [this, who] { becomeFree(who); });
}

void Rehearsal::fall(const Amount& amount) {
    Figure& figure = figures_[amount.who];
    figure.fallen = true;
    std::function<void()> next = [this, who = amount.who] { die(who); };
    if (amount.rebirth && !passiveStarted_[*amount.rebirth])
        next = [this, rebirth = *amount.rebirth] { startPassive(rebirth); };
    if (figure.movement && figure.movement->hasStrikesLeft()) {
        figure.then = next;
        return;
    }
    cut(figure);
    figure.doing = Doing::Standing;
    next();
}

void Rehearsal::die(FighterId who) {
    const Role& role = roleOf(who);
    if (!role.dieSound.empty()) show(cue::Sound{role.dieSound});
    begin(who, Doing::Falling, "die", lightsOf(who, "die"), [this, who] {
        show(cue::Fade{who, true});
        show(cue::AllBuffsEnd{who});
        after(kFade, Waits::Step);
    });
}
