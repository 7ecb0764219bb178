#include "battle/BattleRunes.h"

#include "effects/cae.h"
#include "engine/Layers.h"
#include "engine/Progress.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/Screen.h"

#include <algorithm>

namespace {

constexpr float kSpiritScale = 1.5f;
constexpr int kSpiritZ = 200, kShadeZ = 10, kShadeOpacity = 200, kFlightZ = 10000;
constexpr Size kShadeBeyond{500, 100};
constexpr Vec2 kShadeCorner{-50, -50};
constexpr int kPulseTag = 1;

// An element that falls. It lands above the controls at the lower edge.
constexpr float kDropAside[] = {140, 78, 202, 264, 326, 388};  // the first one where it covers nothing
constexpr float kDropDown = 60, kDropLowest = 86, kDropJump = 50, kDropSize = 61;
constexpr double kDropFalls = 1, kDropGrows = 0.6, kHaloGrows = 0.5;
// An element that is collected: it begins slowly and is gone in a flash.
constexpr double kFlight = 0.5, kShrink = 0.3, kHesitates = 0.2;
constexpr float kHaste = 12;
// What the spirit is made of
constexpr double kComposeFlight = 1, kComposeHesitates = 0.3;
constexpr float kIconLower = 30, kGoalHigher = 150, kFlashScale = 2;

}  // namespace

BattleRunes::BattleRunes(BattleUI& hud, Battlefield& field, Node& ground, std::function<bool(Vec2)> isTaken)
    : hud_(hud), field_(field), ground_(ground), isTaken_(std::move(isTaken)) {}

BattleRunes::~BattleRunes() {
    hud_.getRuneElementPanel().removeChildren();
    for (const Ref<Node>& picture : passing_)
        if (picture) picture->remove();
    for (bool own : {true, false})
        for (int place = 1; place <= 4; ++place) hud_.getRuneSlot(own, place).setVisible(false);
}

void BattleRunes::begin(const BattleRecord::Wave& wave) {
    drops_.clear();
    hud_.getRuneElementPanel().removeChildren();
    for (bool own : {true, false}) {
        sides_[own].elements = wave.team(own).elements;
        if (!ready_) setUp(own, wave.team(own));
        for (const BattleRecord::Rune& rune : wave.team(own).runes)
            if (Rune* known = find(own, rune.id)) known->rune.charge = rune.charge;
    }
    ready_ = true;
    for (RuneElementID element : kRuneElements) hud_.setRuneElementNum(element, sides_[true].elements[element]);
    halo_ = hud_.getRuneElementPanel().add<Node>();
    halo_->setVisible(false);
    cae::Rune_Ball({.node = *halo_});
}

void BattleRunes::setUp(bool own, const BattleRecord::Team& team) {
    for (int place = 1; place <= 4; ++place) {
        Node& slot = hud_.getRuneSlot(own, place);
        auto rune = std::ranges::find(team.runes, place, &BattleRecord::Rune::place);
        const bool loaded = rune != team.runes.end();
        slot.setVisible(loaded || (own && RuneM::isOpenRune() && RuneM::JudgeUnlock(place).open));
        slot.get("Empty").setVisible(!loaded);
        slot.get("Grey").setVisible(loaded);
        slot.get("Charge").setVisible(loaded);
        slot.get("rune_state").setVisible(loaded);
        if (!loaded) continue;
        const std::string icon = ResM::getRuneIconPath(rune->id);
        slot.get<Sprite>("Grey").setPicture(icon);
        slot.get<Progress>("Charge").setPicture(icon);
        const int rounds = RuneM::getDB(rune->id)["CDRoundNum"].integer();
        sides_[own].runes.push_back({*rune, std::max(rounds, 1), &slot});
        showCharge(sides_[own].runes.back());
    }
}

BattleRunes::Rune* BattleRunes::find(bool own, int rune) {
    for (Rune& one : sides_[own].runes)
        if (one.rune.id == rune) return &one;
    return nullptr;
}

/// Fills the icon from the top down, with a line of light at the edge, and a ring round it when it is full.
void BattleRunes::showCharge(Rune& rune) {
    const float filled = std::min(1.0f, static_cast<float>(rune.rune.charge) / static_cast<float>(rune.fullCharge));
    rune.slot->get<Progress>("Charge").setPercent(100 * filled);
    Sprite& state = rune.slot->get<Sprite>("rune_state");
    const Size icon = rune.slot->size();
    state.stopAction(kPulseTag);
    if (filled < 1) {
        state.setVisible(true);  // the ring may have been hidden for want of elements
        state.setPicture(res::picture("rune_line"));
        state.setPosition(icon.width / 2, icon.height * (1 - filled));
        state.setScale(std::max(0.1f, 2 * std::min(filled, 1 - filled)), 1);
        return;
    }
    state.setPicture(res::picture("rune_full"));
    state.setPosition(icon.center());
    state.setScale(1);
    state.run(sequence({scaleTo(1, 1.1f), scaleTo(1, 1)}).forever(), kPulseTag);
}

/// A charged rune shows its ring only while its side has the elements that it takes.
void BattleRunes::mark(bool own) {
    for (Rune& rune : sides_[own].runes)
        if (rune.charged())
            rune.slot->get("rune_state").setVisible(RuneM::isCanPlay(rune.rune.id, sides_[own].elements));
}

void BattleRunes::count(bool own, RuneElementID element, int change) {
    int& count = sides_[own].elements[element];
    count = std::max(count + change, 0);
    if (own) hud_.setRuneElementNum(element, count);
    mark(own);
}

bool BattleRunes::newRound() {
    for (auto& [own, side] : sides_) {
        for (Rune& rune : side.runes) {
            if (rune.charged()) continue;
            ++rune.rune.charge;
            showCharge(rune);
        }
        mark(own);
    }
    for (const Ref<Node>& picture : passing_)
        if (picture) picture->remove();
    passing_.clear();
    for (RuneElementID element : kRuneElements) count(true, element, 0);
    const bool any = std::ranges::any_of(drops_, [](auto& drop) { return !drop->taken; });
    for (const std::shared_ptr<Drop>& drop : std::vector(drops_)) collect(drop);
    return any;
}

// ---- elements

void BattleRunes::gain(const cue::Elements& elements, const BattleFigure* at) {
    if (!RuneM::isOpenRune()) return;
    for (const BattleRecord::Elements& gained : elements.gained) {
        if (gained.own && gained.dropped) {
            if (at) drop(gained, *at);
            continue;
        }
        if (!gained.own) {
            count(false, gained.element, gained.count);
            continue;
        }
        sides_[true].elements[gained.element] += gained.count;
        Node& slot = hud_.getRuneElementSlot(gained.element);
        Sprite& picture = slot.parent()->add<Sprite>(RuneM::getRuneElementPath(gained.element));
        picture.setPosition(slot.position());
        picture.run(sequence({scaleTo(kShrink, 0.1f),
                              call([this, element = gained.element] { count(true, element, 0); }), removeSelf()}));
        passing_.push_back(picture);
    }
}

/// Gives the place on the screen for an element that falls before somebody. A close-up, which enlarges the field, ends
/// soon, so it isn't counted in.
Vec2 BattleRunes::freePlaceBefore(const BattleFigure& at) const {
    const auto before = [&](float aside) { return at.position() + Vec2{at.looksRight() ? aside : -aside, -kDropDown}; };
    const auto seen = [&](Vec2 ground) {
        const Vec2 place = hud_.getRuneElementPanel().fromWorld(field_.toScreenFromAfar(ground));
        return Vec2{place.x, std::max(place.y, kDropLowest)};
    };
    // Where there is no room left, it covers a fighter rather than another element, which couldn't be touched then.
    for (const bool mayCoverFighter : {false, true})
        for (const float aside : kDropAside) {
            const Vec2 place = seen(before(aside));
            const auto covers = [place](const auto& other) {
                return (other->picture->position() - place).length() < kDropSize;
            };
            if ((mayCoverFighter || !isTaken_(before(aside))) && std::ranges::none_of(drops_, covers)) return place;
        }
    return seen(before(kDropAside[0]));
}

void BattleRunes::drop(const BattleRecord::Elements& elements, const BattleFigure& at) {
    Node& panel = hud_.getRuneElementPanel();
    const Vec2 start = panel.fromWorld(field_.toScreen(at.position()));
    const Vec2 end = freePlaceBefore(at);
    halo_->stopActions();
    halo_->setPosition(start);
    halo_->setVisible(true);
    halo_->setOpacity(255);
    halo_->setScale(0.1f);
    halo_->run(scaleTo(kHaloGrows, 1));
    halo_->run(sequence({jumpTo(kDropFalls, end, kDropJump, 2), delay(kDropGrows), fadeOut(kDropGrows)}));

    auto one = std::make_shared<Drop>();
    one->elements = elements;
    Sprite& picture = panel.add<Sprite>(RuneM::getRuneElementPath(elements.element));
    one->picture = picture;
    picture.setPosition(end);
    picture.setScale(0.1f);
    picture.setVisible(false);
    picture.onTap(*this, [this, one] { collect(one); });
    picture.run(sequence({delay(kDropFalls), show(), scaleTo(kDropGrows, 1)}));
    drops_.push_back(one);
}

/// Sends an element to its slot. It counts at once, however often it is touched.
void BattleRunes::collect(const std::shared_ptr<Drop>& drop) {
    if (std::exchange(drop->taken, true)) return;
    std::erase(drops_, drop);
    Node& picture = *drop->picture;
    const RuneElementID element = drop->elements.element;
    sides_[true].elements[element] += drop->elements.count;
    picture.setTouchable(false);
    picture.stopActions();
    picture.setVisible(true);
    picture.setScale(1);
    const Vec2 slot = picture.parent()->fromWorld(hud_.getRuneElementSlot(element).worldPosition());
    const ActionRun flight = picture.run(sequence({moveTo(kFlight, slot), scaleTo(kShrink, 0.1f),
                                                   call([this, element] { count(true, element, 0); }), removeSelf()}));
    picture.run(sequence({delay(kHesitates), call([flight] { flight.setSpeed(kHaste); })}));
    if (halo_) {
        halo_->stopActions();
        halo_->setOpacity(0);
    }
}

// ---- spirits

void BattleRunes::compose(const cue::Compose& compose) {
    ColorLayer& shade = ground_.add<ColorLayer>(Color{0, 0, 0}, kShadeOpacity);
    shade.setSize(Screen.width + kShadeBeyond.width, Screen.height + kShadeBeyond.height);
    shade.setAnchor(0, 0);
    shade.setPosition(field_.fromScreen(kShadeCorner));
    shade.setZ(kShadeZ);
    shade_ = shade;
    pace_ = BattlePace::hold(*this);

    const Vec2 goal = field_.toScreen(field_.place(Group::Own, compose.own)) + Vec2{0, kGoalHigher};
    if (Rune* rune = find(compose.own, compose.rune)) flyTo(goal, *rune->slot, {0, -kIconLower});
    for (const BattleRecord::Elements& spent : compose.spent) {
        if (compose.own && spent.own) flyTo(goal, hud_.getRuneElementSlot(spent.element), {});
        count(spent.own, spent.element, -spent.count);
    }
}

void BattleRunes::flyTo(Vec2 goal, Node& from, Vec2 offset) {
    Node& layer = hud_.getRunePanelIcon();
    Node& light = layer.add<Node>();
    light.setPosition(layer.fromWorld(from.worldPosition() + offset));
    light.setZ(kFlightZ);
    passing_.push_back(light);
    cae::Rune_SlotLight_DotFlash(
        {.node = light, .scale = kFlashScale, .func = [&light, to = layer.fromWorld(goal)] {
             const ActionRun flight = light.run(sequence({moveTo(kComposeFlight, to), removeSelf()}));
             light.run(sequence({delay(kComposeHesitates), call([flight] { flight.setSpeed(kHaste); })}));
         }});
}

void BattleRunes::enter(const cue::SpiritEnters& enters) {
    const RuneSeries series = RuneM::getSeries(enters.rune);
    const std::string figure = RuneM::getRuneRoleNameEn(series);
    spirit_ = std::make_unique<BattleFigure>(ground_, figure);
    spirit_->setScale(kSpiritScale);
    spirit_->look(enters.own);
    spirit_->node().setPosition(field_.place(Group::Own, enters.own));
    spirit_->node().setZ(kSpiritZ);
    if (const std::string sound = RuneM::getRuneSoundByEntry(series); !sound.empty()) Audio::playSound(sound);
    if (series != RuneSeries::Fire) WornLight(spirit_->body(), figure + "_effect", "entry", WornLight::Way::Once);
    if (Rune* rune = find(enters.own, enters.rune)) {
        rune->rune.charge = 0;
        showCharge(*rune);
    }
}

void BattleRunes::strike() {
    if (shade_) shade_->remove();
    pace_.end();
}

void BattleRunes::leave() {
    strike();
    spirit_ = nullptr;
}
