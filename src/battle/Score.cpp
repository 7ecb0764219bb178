#include "battle/Score.h"

#include "battle/Rehearsal.h"
#include "catalogue/AttribM.h"
#include "catalogue/SkillM.h"

#include <algorithm>

namespace {

constexpr double kNameShows = 1.5, kBannerShows = 2.7;
constexpr double kRun = 0.5, kStackThere = 0.2, kStackBack = 0.3, kZoomOut = 0.1, kFreeze = 1;
constexpr int kFirstBoss = 900;  // among models. From here on foes have movements of their own for their skills
constexpr int kMoveBlink = 1, kPosBehind = 2, kPosGroup = 10;
constexpr int kMeleeRow = 2, kRangedRow = 1;
constexpr int kSideStep = 3212;

bool isUltimate(int skill) {
    return SkillM::getDB(skill)["SkillBigFlag"].integer() == 1;
}

}  // namespace

Score Score::of(const BattleRecord::Step& step, const StepAmounts& amounts, const Cast& cast,
                const std::map<FighterId, Account::Fighter>& before, bool gathered) {
    return Rehearsal(step, amounts, cast, before, gathered).run();
}

double Score::inCloseUps() const {
    double seconds = 0, since = 0;
    int open = 0;
    for (const Cue& cue : cues) {
        const auto* closeUp = std::get_if<cue::CloseUp>(&cue.what);
        if (!closeUp) continue;
        if (open == 0) since = cue.at;
        open += closeUp->on ? 1 : -1;
        if (open == 0) seconds += cue.at - since;
    }
    return seconds;
}

void Rehearsal::beginAction() {
    const FighterId actor = step_.actor();
    for (std::size_t i = 0; i < step_.before.size(); ++i) {
        const BattleRecord::BuffEffect& effect = step_.before[i];
        if (effect.buff <= 2 && effect.attribute == AttribM::HP && effect.change > 0 && stands(effect.target))
            show(cue::Shine{effect.target, {.look = {"e_recover", "e_recover"}, .zorder = 100}});
        arrive({Cause::Before, i});
    }

    const bool skill = step_.type == BattleRecord::Step::Type::Skill;
    auto deed = std::make_shared<Deed>(Deed{.who = actor,
                                            .own = step_.own,
                                            .effects = step_.effects,
                                            .buffEffects = step_.buffEffects,
                                            .buffs = step_.buffs,
                                            .targets = step_.targets()});
    for (std::size_t i = 0; i < step_.hits.size(); ++i) {
        deed->blows[step_.hits[i].target].push_back({Cause::Hit, i});
        deed->hurt.insert(step_.hits[i].target);
    }
    // Whoever has fallen, is stunned or finds nobody doesn't move.
    if (!stands(actor) || (!skill && step_.hits.empty())) {
        beforeAttack();
        finish(*deed);
        actionOver_ = true;
        return;
    }

    const Role& role = roleOf(actor);
    const bool common = role.model >= kFirstFoe && role.model < kFirstBoss;
    deed->movement = skill && !common ? movementOf(role, step_.skill) : "attack";
    deed->sound = skill ? SkillM::getSkillSound(step_.skill) : role.attackSound;
    if (!skill || !isUltimate(step_.skill)) return sayName(deed);
    deed->ultimate = Timing::FeatureConfig(role.figure, deed->movement);
    if (!deed->ultimate->bShow) return sayName(deed);
    show(cue::Banner{actor, step_.skill, deed->ultimate->showAction});
    after(kBannerShows, Waits::Next, [this, deed] { sayName(deed); });
}

void Rehearsal::sayName(const DeedPtr& deed) {
    const bool closeUp = deed->ultimate && deed->ultimate->skillType == FeatureEntry::CloseUp;
    const bool later = closeUp && deed->ultimate->startFrame;
    if (closeUp && !later) beginCloseUp(deed->who);
    if (step_.skill == 0 || later) return approach(deed);
    show(cue::SkillName{deed->who, step_.skill});
    after(kNameShows, Waits::Next, [this, deed] { approach(deed); });
}

void Rehearsal::approach(const DeedPtr& deed) {
    if (!stands(deed->who)) return performed(deed);
    const bool shoots = roleOf(deed->who).shoots;
    const Value& row = step_.skill != 0 ? SkillM::getSkillEffectDBBySkillID(step_.skill)
                                        : SkillM::getSkillEffectDB(shoots ? kRangedRow : kMeleeRow);
    const int place = row["PosType"].integer();
    if (place == 0 || (place < kPosGroup && deed->targets.empty())) return perform(deed, false);

    const FighterId target = deed->targets.empty() ? 0 : deed->targets.front();
    blinks_ = row["MoveType"].integer() == kMoveBlink;
    figures_[deed->who].away = true;
    cue::Go go{.to = cue::Go::BeforeTarget, .who = deed->who, .target = target, .seconds = blinks_ ? 0 : kRun};
    if (place == kPosBehind) go.to = cue::Go::BehindTarget;
    if (place < kPosGroup) beside_ = target;
    if (place > kPosGroup) {
        go.to = cue::Go::ToGroup;
        go.group = static_cast<Group>(place);
    }
    if (place == kPosBehind) show(cue::Face{deed->who, true});
    const bool ahead = deed->targets.size() == 1;
    if (blinks_) {
        show(go);
        return perform(deed, ahead);
    }
    show(cue::Play{deed->who, "run", true});
    show(go);
    const bool beside = step_.skill == 0 && !shoots && target != 0;
    after(kStackThere, Waits::Next, [this, deed, beside, target] {
        show(cue::Stack{beside ? cue::Stack::Like : cue::Stack::Front, deed->who, target});
    });
    after(kRun, Waits::Next, [this, deed, ahead] { perform(deed, ahead); });
}

void Rehearsal::perform(const DeedPtr& deed, bool ahead) {
    if (!stands(deed->who)) return performed(deed);
    beforeAttack();
    if (deed->ultimate) deed->ultimate->closer = deed->ultimate->closer && reachesOnlyBeside(*deed);
    if (deed->ultimate && deed->ultimate->skillType == FeatureEntry::CloseUp && deed->ultimate->closer)
        show(cue::Zoom{deed->who, true, ahead});
    begin(deed->who, Doing::Acting, deed->movement, beatsOf(deed), [this, deed] { performed(deed); });
}

/// Whether the action changes only the actor and the one beside whom he stands. Others would be out of sight while the
/// field is seen from nearby.
bool Rehearsal::reachesOnlyBeside(const Deed& deed) const {
    const auto isBeside = [&](FighterId who) { return who == deed.who || who == beside_; };
    return std::ranges::all_of(deed.targets, isBeside) &&
           std::ranges::all_of(amounts_.amounts,
                               [&](const Amount& amount) { return amount.cause.passive || isBeside(amount.who); });
}

void Rehearsal::performed(const DeedPtr& deed) {
    finish(*deed);
    endCloseUp(deed->who);
    if (deed->ultimate && deed->ultimate->skillType == FeatureEntry::CloseUp) {
        if (deed->ultimate->closer) show(cue::Zoom{deed->who, false});
        after(kZoomOut, Waits::Next);
    }
    show(cue::Face{deed->who, false});
    if (!figures_[deed->who].away) show(cue::Stack{cue::Stack::Own, deed->who});  // a rush ends where it began
    actionOver_ = true;
    becomeFree(deed->who);
}

/// What happens at the frames of the movement with which somebody acts.
std::vector<Rehearsal::Beat> Rehearsal::beatsOf(const DeedPtr& deed) {
    std::vector<Beat> beats;
    // Everybody is frozen first, because light that begins after that moves.
    if (deed->ultimate && deed->ultimate->skillType == FeatureEntry::Freeze)
        beats.push_back({Timing::seconds(deed->ultimate->frameNum), [this] { freeze(); }});
    for (Beat& light : lightsOf(deed->who, deed->movement)) beats.push_back(std::move(light));
    for (const FrameEventEntry& entry : Timing::AnimationEventConfig(roleOf(deed->who).figure)) {
        if (entry.action != deed->movement) continue;
        const bool strikes = entry.attack && entry.attack->last;
        beats.push_back({Timing::seconds(entry.frameNum), [this, deed, entry] { act(deed, entry); }, strikes});
    }
    if (!deed->ultimate) return beats;
    const FeatureEntry& ultimate = *deed->ultimate;
    if (ultimate.skillType != FeatureEntry::CloseUp) return beats;
    if (ultimate.startFrame)
        beats.push_back({Timing::seconds(*ultimate.startFrame), [this, deed] {
                             show(cue::SkillName{deed->who, step_.skill});
                             beginCloseUp(deed->who);
                         }});
    beats.push_back({Timing::seconds(ultimate.endFrame), [this, who = deed->who] { endCloseUp(who); }});
    return beats;
}

void Rehearsal::freeze() {
    show(cue::Freeze{true});
    holdOthers(0, true);
    after(kFreeze, Waits::Next, [this] {
        show(cue::Freeze{false});
        holdOthers(0, false);
    });
}

void Rehearsal::act(const DeedPtr& deed, const FrameEventEntry& entry) {
    if (deed->who == cue::kSpirit) return actRune(deed, entry);
    if (entry.shake) show(cue::Shake{*entry.shake});
    if (!entry.toss.empty())
        for (FighterId target : reached())
            if (canBeMoved(target)) show(cue::Toss{target, entry.toss});
    if (deed->passive) return actPassive(deed, entry);
    if (entry.pause) return;  // this entry only matters to somebody who answers an action
    playSound(*deed, entry);
    if (entry.attack) strike(deed, step_.skill != 0 && entry.spell ? *entry.spell : *entry.attack);
    if (entry.effect || (entry.attack && entry.attack->last == true)) showEffects(*deed, entry.effect.value_or(Look{}));
    if (entry.moveHead) show(cue::Rush{deed->who, *entry.moveHead});
    if (entry.hide) show(cue::Vanish{deed->who, *entry.hide});
    if (entry.change_pos == -1) show(cue::Go{.to = cue::Go::Home, .who = deed->who});
    if (entry.change_pos && entry.change_pos != -1)
        show(cue::Go{.to = cue::Go::ToGroup, .who = deed->who, .group = static_cast<Group>(*entry.change_pos)});
    const auto caught = std::ranges::find_if(deed->targets, [this](FighterId who) { return canBeMoved(who); });
    if (entry.change && caught != deed->targets.end()) show(cue::Carry{*caught, *entry.change});
    if (entry.newRole)
        for (FighterId target : deed->targets) show(cue::Mirage{deed->who, target, *entry.newRole});
}

void Rehearsal::playSound(const Deed& deed, const FrameEventEntry& entry) {
    const std::string& sound = entry.heard.empty() ? deed.sound : entry.heard;
    if (entry.sound && !sound.empty()) show(cue::Sound{sound});
}

void Rehearsal::beginCloseUp(FighterId who) {
    closeUps_.insert(who);
    show(cue::CloseUp{who, true});
    holdOthers(who, true);
}

void Rehearsal::endCloseUp(FighterId who) {
    if (closeUps_.erase(who) == 0) return;
    show(cue::CloseUp{who, false});
    holdOthers(who, false);
}

/// Brings the actor back to his place, unless he is there, has fallen or has something else to do.
void Rehearsal::goHome() {
    const FighterId actor = step_.actor();
    Figure& figure = figures_[actor];
    if (!figure.away || figure.fallen || figure.doing != Doing::Standing) return;
    figure.away = false;
    if (blinks_) {
        show(cue::Go{.to = cue::Go::Home, .who = actor});
        show(cue::Stack{cue::Stack::Own, actor});
        return;
    }
    figure.doing = Doing::Running;
    show(cue::Face{actor, true});
    show(cue::Play{actor, "run", true});
    show(cue::Go{.to = cue::Go::Home, .who = actor, .seconds = kRun});
    after(kStackBack, Waits::Step, [this, actor] { show(cue::Stack{cue::Stack::Own, actor}); });
    after(kRun, Waits::Step, [this, actor] {
        show(cue::Face{actor, false});
        if (figures_[actor].doing == Doing::Running) becomeFree(actor);
    });
}

/// What happens at the moment when the action's own movement begins.
void Rehearsal::beforeAttack() {
    if (amounts_.actorAnger) show(cue::Anger{step_.actor(), *amounts_.actorAnger});
    for (std::size_t i = 0; i < step_.passives.size(); ++i) {
        const BattleRecord::Passive& passive = step_.passives[i];
        if (passive.skill != kSideStep || !amounts_.passivePlays[i] || passiveStarted_[i]) continue;
        if (passive.owner == step_.actor() || !stands(passive.owner)) continue;
        dodger_ = passive.owner;
        return startPassive(i, true);
    }
}
