#include "battle/Rehearsal.h"
#include "catalogue/RuneM.h"

// A rune that strikes: its spirit is put together out of elements, enters, strikes and leaves.

namespace {

constexpr double kGather = 1;               // until the elements that were lying about have arrived
constexpr double kFlight = 0.3 + 0.7 / 12;  // of the rune and its elements towards the field

}  // namespace

void Rehearsal::beginRune() {
    for (std::size_t i = 0; i < step_.before.size(); ++i) arrive({Cause::Before, i});
    auto deed = std::make_shared<Deed>(Deed{.who = cue::kSpirit,
                                            .own = step_.own,
                                            .effects = step_.effects,
                                            .buffEffects = step_.buffEffects,
                                            .buffs = step_.buffs,
                                            .targets = step_.targets(),
                                            .movement = RuneM::getActionName(step_.skill),
                                            .sound = RuneM::getRuneSound(step_.skill)});
    for (std::size_t i = 0; i < step_.hits.size(); ++i) {
        deed->blows[step_.hits[i].target].push_back({Cause::Hit, i});
        deed->hurt.insert(step_.hits[i].target);
    }
    const double flash = Timing::effectLength("rune_slotlight", "dotflash");
    after(gathered_ ? kGather : 0, Waits::Next, [this, deed, flash] {
        show(cue::Compose{step_.skill, step_.own, step_.spent});
        after(flash + kFlight, Waits::Next, [this, deed] {
            show(cue::SpiritEnters{step_.skill, step_.own});
            begin(cue::kSpirit, Doing::Acting, "entry", {}, [this, deed] {
                show(cue::RuneName{step_.skill, step_.own});
                beforeAttack();
                begin(cue::kSpirit, Doing::Acting, deed->movement, beatsOf(deed), [this, deed] {
                    finish(*deed);
                    if (!std::exchange(shadeGone_, true)) show(cue::SpiritStrikes{});
                    actionOver_ = true;
                    show(cue::Play{cue::kSpirit, "stand", true});
                });
            });
        });
    });
}

void Rehearsal::actRune(const DeedPtr& deed, const FrameEventEntry& entry) {
    playSound(*deed, entry);
    if (entry.attack) strike(deed, *entry.attack);
    if (entry.effect) showEffects(*deed, *entry.effect);
    if (entry.change_pos && *entry.change_pos != -1)
        show(cue::Go{.to = cue::Go::ToGroup, .who = deed->who, .group = static_cast<Group>(*entry.change_pos)});
    if (!std::exchange(shadeGone_, true)) show(cue::SpiritStrikes{});
}

void Rehearsal::leaveRune() {
    if (step_.type != BattleRecord::Step::Type::Rune) return;
    show(cue::Sound{RuneM::getRuneSoundByLeave(RuneM::getSeries(step_.skill))});
    begin(cue::kSpirit, Doing::Acting, "leave", lightsOf(cue::kSpirit, "leave"), [this] { show(cue::SpiritGone{}); });
}
