#include "battle/Rehearsal.h"
#include "catalogue/SkillM.h"

#include <algorithm>

// The skills that answer an action. They are seen one after another when the action and its blows are over; only who
// steps aside of it, and who rises from a fall, does so at once.

namespace {

using Kind = BattleRecord::Kind;

constexpr double kNameShows = 1.5;

}  // namespace

bool Rehearsal::beginNextPassive() {
    for (std::size_t i = 0; i < step_.passives.size(); ++i) {
        if (passiveStarted_[i]) continue;
        if (amounts_.passivePlays[i]) {
            startPassive(i);
            return true;
        }
        passiveStarted_[i] = true;
    }
    return false;
}

void Rehearsal::startPassive(std::size_t number, bool atOnce) {
    passiveStarted_[number] = true;
    const BattleRecord::Passive& passive = step_.passives[number];
    auto deed = std::make_shared<Deed>(Deed{.who = passive.owner,
                                            .own = isOwn(passive.owner),
                                            .passive = number,
                                            .effects = passive.effects,
                                            .buffEffects = passive.buffEffects,
                                            .buffs = passive.buffs});
    if (std::optional<std::size_t> blow = blowOf(passive)) {
        const FighterId target = passive.effects[*blow].target;
        deed->targets = {target};
        deed->blows[target].push_back({Cause::Effect, *blow, number});
        deed->hurt.insert(target);
    }
    const bool copies = !passive.effects.empty() && passive.effects[0].kind == Kind::CopySkill;
    const int played = copies ? passive.effects[0].skill : passive.skill;
    const Role& role = roleOf(passive.owner);
    deed->movement = role.model >= kFirstFoe ? "attack" : movementOf(role, played);
    deed->sound = SkillM::getSkillSound(played);
    if (SkillM::getDB(played)["SkillBigFlag"].integer() == 1) {
        deed->ultimate = Timing::FeatureConfig(role.figure, deed->movement);
        deed->ultimate->closer = false;
    }

    show(cue::SkillName{passive.owner, passive.skill});
    auto perform = [this, deed] {
        if (deed->ultimate && deed->ultimate->skillType == FeatureEntry::CloseUp && !deed->ultimate->startFrame)
            beginCloseUp(deed->who);
        begin(deed->who, Doing::Acting, deed->movement, beatsOf(deed), [this, deed] { performedPassive(deed); });
    };
    if (atOnce) return perform();
    after(kNameShows, Waits::Next, perform);
}

void Rehearsal::actPassive(const DeedPtr& deed, const FrameEventEntry& entry) {
    playSound(*deed, entry);
    if (entry.pause) {
        paused_ = deed->who;
        hold(figures_[paused_], true);
        show(cue::Hold{paused_, true});
    }
    if (entry.effect) showEffects(*deed, *entry.effect);
    bringBuffs(*deed, {});
    if (entry.attack) strike(deed, *entry.attack);
}

void Rehearsal::performedPassive(const DeedPtr& deed) {
    finish(*deed);
    endCloseUp(deed->who);
    Figure& owner = figures_[deed->who];
    if (owner.fallen && !owner.then) return die(deed->who);
    becomeFree(deed->who);
}

/// True when somebody answers the actor's blow with one of his own, for which the actor waits where he has struck.
bool Rehearsal::isCounterExpected() const {
    return std::ranges::any_of(step_.passives, [](const BattleRecord::Passive& passive) {
        if (passive.effects.size() != 1) return false;
        const Kind kind = passive.effects[0].kind;
        return kind == Kind::Rebound || kind == Kind::AttackBack || kind == Kind::Transfer;
    });
}
