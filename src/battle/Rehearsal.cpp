#include "battle/Rehearsal.h"

#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"

#include <algorithm>
#include <limits>

namespace {

constexpr double kNever = std::numeric_limits<double>::infinity();

}  // namespace

Rehearsal::Rehearsal(const BattleRecord::Step& step, const StepAmounts& amounts, const Cast& cast,
                     const std::map<FighterId, Account::Fighter>& before, bool gathered)
    : step_(step),
      amounts_(amounts),
      gathered_(gathered),
      arrived_(amounts.amounts.size()),
      passiveStarted_(step.passives.size()) {
    for (const auto& [id, role] : cast) figures_[id].role = role;
    for (const auto& [id, fighter] : before) figures_[id].fallen = fighter.life == 0;
    if (step.type == BattleRecord::Step::Type::Rune)
        figures_[cue::kSpirit].role.figure = RuneM::getRuneRoleNameEn(RuneM::getSeries(step.skill));
    for (std::size_t i = 0; i < amounts.amounts.size(); ++i) queues_[amounts.amounts[i].who].push_back(i);
}

Score Rehearsal::run() {
    if (step_.type == BattleRecord::Step::Type::Rune)
        beginRune();
    else
        beginAction();
    while (phase_ != Phase::Over) goOn();
    score_.length = now_;
    return std::move(score_);
}

// ---- time

void Rehearsal::show(cue::What what) {
    score_.cues.push_back({now_, std::move(what)});
}

void Rehearsal::after(double seconds, Waits waits, std::function<void()> then) {
    timers_.emplace(now_ + seconds, Timer{waits, std::move(then)});
}

/// Goes to the next moment. Gives false when nothing is left.
bool Rehearsal::advance() {
    double due = timers_.empty() ? kNever : timers_.begin()->first;
    std::shared_ptr<Movement> movement;
    for (const auto& [id, figure] : figures_) {
        if (!figure.movement || figure.movement->held || figure.movement->due() >= due) continue;
        due = figure.movement->due();
        movement = figure.movement;
    }
    if (due == kNever) return false;
    now_ = std::max(now_, due);
    if (!movement) {
        std::function<void()> then = std::move(timers_.begin()->second.then);
        timers_.erase(timers_.begin());
        if (then) then();
        return true;
    }
    const Beat beat = movement->beats[movement->next++];
    if (beat.run) beat.run();
    if (movement->next < movement->beats.size()) return true;
    for (auto& [id, figure] : figures_) {
        if (figure.movement != movement) continue;
        figure.movement = nullptr;
        break;
    }
    if (auto ended = std::exchange(movement->ended, nullptr)) ended();
    return true;
}

bool Rehearsal::isPending(Waits waits) const {
    const bool timed = std::ranges::any_of(timers_, [&](auto& timer) { return timer.second.waits <= waits; });
    const auto moves = [&](auto& figure) { return figure.second.movement && figure.first != paused_; };
    return timed || std::ranges::any_of(figures_, moves);
}

void Rehearsal::goOn() {
    if (!isPending(Waits::Next) && goOnWithStep()) return;
    if (advance()) return;
    // Only figures that somebody holds are left.
    for (auto& [id, figure] : figures_)
        if (figure.movement) hold(figure, false);
}

/// Begins what was waiting. Gives false when that has to wait longer.
bool Rehearsal::goOnWithStep() {
    if (paused_ != 0) {
        const FighterId paused = std::exchange(paused_, 0);
        hold(figures_[paused], false);
        show(cue::Hold{paused, false});
        return true;
    }
    switch (phase_) {
        case Phase::Passives:
            if (!beginNextPassive()) phase_ = Phase::Home;
            return true;
        case Phase::Home:
            // Whatever no movement has brought is shown now.
            for (std::size_t i = 0; i < arrived_.size(); ++i)
                if (amounts_.amounts[i].cause.list != Cause::TransferEnd) arrived_[i] = true;
            for (const auto& [id, queue] : queues_) flush(id);
            if (isPending(Waits::Next)) return true;
            goHome();
            phase_ = Phase::Leave;
            return true;
        case Phase::Leave:
            if (isPending(Waits::Step)) return false;
            leaveRune();
            phase_ = Phase::End;
            return true;
        case Phase::End:
            if (isPending(Waits::Step)) return false;
            for (const BattleRecord::Buff& buff : step_.ended) show(cue::BuffEnds{buff});
            if (step_.transferEnd) {
                if (step_.transferEnd->gainer != 0) show(cue::BuffEnds{{step_.transferEnd->gainer, 1, 11, 0}});
                show(cue::BuffEnds{{step_.transferEnd->target, 3, 11, 0}});
                arrive({Cause::TransferEnd});
            }
            phase_ = Phase::Rest;
            return true;
        case Phase::Rest:
            if (isPending(Waits::Step)) return false;
            phase_ = Phase::Over;
            return true;
        case Phase::Over:
            break;
    }
    return true;
}

// ---- figures

bool Rehearsal::Movement::hasStrikesLeft() const {
    return std::ranges::any_of(beats.begin() + static_cast<std::ptrdiff_t>(next), beats.end(), &Beat::strikes);
}

void Rehearsal::begin(FighterId who, Doing doing, const std::string& movement, std::vector<Beat> beats,
                      std::function<void()> ended) {
    Figure& figure = figures_[who];
    beats.push_back({Timing::length(figure.role.figure, movement), {}});
    std::ranges::stable_sort(beats, {}, &Beat::at);
    figure.doing = doing;
    figure.movement =
        std::make_shared<Movement>(Movement{.beats = std::move(beats), .since = now_, .ended = std::move(ended)});
    show(cue::Play{who, movement});
}

/// Breaks off what a figure does. What was due at the end of its movement happens at once.
void Rehearsal::cut(Figure& figure) {
    std::shared_ptr<Movement> movement = std::exchange(figure.movement, nullptr);
    if (!movement) return;
    figure.then = [] {};  // keeps him from going on with anything else
    if (auto ended = std::exchange(movement->ended, nullptr)) ended();
    figure.then = nullptr;
}

void Rehearsal::becomeFree(FighterId who) {
    Figure& figure = figures_[who];
    figure.doing = Doing::Standing;
    if (auto then = std::exchange(figure.then, nullptr)) return then();
    if (figure.fallen) return;
    show(cue::Play{who, "stand", true});
    if (figure.away && actionOver_ && (countered_ || !isCounterExpected())) goHome();
}

void Rehearsal::hold(Figure& figure, bool held) {
    if (!figure.movement || figure.movement->held == held) return;
    if (held) figure.movement->played += now_ - figure.movement->since;
    figure.movement->since = now_;
    figure.movement->held = held;
}

void Rehearsal::holdOthers(FighterId but, bool held) {
    for (auto& [id, figure] : figures_)
        if (id != but && id != paused_ && id != cue::kSpirit) hold(figure, held);
}

bool Rehearsal::stands(FighterId who) const {
    auto found = figures_.find(who);
    return found != figures_.end() && !found->second.fallen;
}

const Role& Rehearsal::roleOf(FighterId who) const {
    static const Role kNobody;
    auto found = figures_.find(who);
    return found == figures_.end() ? kNobody : found->second.role;
}

/// The light that a movement sets free.
std::vector<Rehearsal::Beat> Rehearsal::lightsOf(FighterId who, const std::string& movement) {
    std::vector<Beat> beats;
    const std::vector<FighterId> targets = step_.targets();
    for (const EffectEventEntry& light : Timing::EffectConfig(roleOf(who).figure))
        if (light.action == movement)
            beats.push_back({Timing::seconds(light.frameNum), [this, who, light, targets] {
                                 if (!light.all)
                                     return show(cue::Light{who, light, targets.empty() ? 0 : targets.front()});
                                 for (FighterId target : reached())
                                     if (!dodges(target)) show(cue::Light{who, light, target});
                             }});
    return beats;
}

/// Everybody to whom the action does something: its targets, or those whom it only heals.
std::vector<FighterId> Rehearsal::reached() const {
    std::vector<FighterId> found = step_.targets();
    if (found.empty())
        for (const BattleRecord::SkillEffect& effect : step_.effects)
            if (std::ranges::find(found, effect.target) == found.end()) found.push_back(effect.target);
    return found;
}

bool Rehearsal::dodges(FighterId who) const {
    return who == dodger_ ||
           std::ranges::any_of(step_.hits, [who](auto& hit) { return hit.target == who && hit.dodged; });
}

/// Whether the action can throw somebody or carry him off.
bool Rehearsal::canBeMoved(FighterId who) const {
    return !dodges(who) && !fillsScreen(roleOf(who).model);
}

/// The movement with which somebody uses a skill. Whoever lacks it, because it is a great moment of somebody else,
/// strikes.
std::string Rehearsal::movementOf(const Role& role, int skill) const {
    const std::string movement = SkillM::getActionName(skill);
    return Timing::length(role.figure, movement) > 0 ? movement : "attack";
}
