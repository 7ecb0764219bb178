#include "smithy/StrengthenShow.h"

#include "effects/HeroGrowth.h"
#include "effects/Players.h"
#include "engine/Sprite.h"
#include "engine/Timers.h"
#include "framework/ResM.h"
#include "smithy/SmithyParts.h"
#include "smithy/Vein.h"
#include "uikit/UICommModule.h"

#include <numbers>

namespace {

// Seconds from the beginning. The movement "forge" of the heroes keeps the same time.
constexpr double kCarry = 0.4, kBlow = 1.3, kLastTap = 2.2, kEnd = 2.6;
constexpr int kStageZ = 3;                  // over the panels, the top bar and the windows
constexpr float kDusk = 1800;               // the width of the darkness, in points
constexpr Vec2 kHit{-22, 34};               // where the hammer meets the piece, from its middle
constexpr float kHandle = 456, kFace = 72;  // from the grip to the middle of the head, and from there to its face
constexpr float kHammerWidth = 560;

/// How far the hammer is lifted, in degrees, at some moments of the show. It falls ever faster and rises ever slower.
struct Lift {
    double at;
    float degrees;
};
constexpr Lift kLifts[] = {{0.1, 70}, {0.4, 0},   {0.55, 10},    {1.2, 84}, {kBlow, 0},
                           {1.65, 0}, {1.95, 24}, {kLastTap, 0}, {kEnd, 50}};

float liftAt(double time) {
    const Lift* after = std::begin(kLifts);
    while (after != std::end(kLifts) && after->at < time) ++after;
    if (after == std::begin(kLifts)) return after->degrees;
    if (after == std::end(kLifts)) return std::prev(after)->degrees;
    const Lift& before = *std::prev(after);
    const float share = static_cast<float>((time - before.at) / (after->at - before.at));
    const bool falls = after->degrees < before.degrees;
    return before.degrees + (after->degrees - before.degrees) * (falls ? share * share : share * (2 - share));
}

float degrees(float radians) {
    return radians * 180 / std::numbers::pi_v<float>;
}

}  // namespace

void StrengthenShow::play(Parts parts, std::function<void()> done) {
    Node& stage = parts.screen.add<Node>();
    stage.setName(kCelebration);
    stage.setAnchor(0, 0);
    stage.setZ(kStageZ);
    addComponent<StrengthenShow>(stage, std::move(parts), std::move(done));
}

void StrengthenShow::onEnter() {
    lockTouches();
    timers::setTimeScale(parts_.pace);
    anvil_ = smithy::middleOf(parts_.piece, root());
    darken();
    callSmith();
    for (const Source& material : parts_.materials) melt(material);
    performWithDelay(
        [this] {
            cae::PlayJsonAnim("forge_blow", "tink", {.node = root(), .pos = anvil_ + kHit, .z = 2});
            for (const Source& source : parts_.rest) carry(source);
        },
        kCarry);
    performWithDelay([this] { strike(); }, kBlow);
    performWithDelay([this] { tap(); }, kLastTap);
    performWithDelay([this] { root().remove(); }, kEnd);
}

void StrengthenShow::onExit() {
    timers::setTimeScale(1);
    if (standing_) standing_->setVisible(true);
}

void StrengthenShow::darken() {
    Sprite& dusk = root().add<Sprite>(res::common("smi_dusk"));
    dusk.setSize(Size{kDusk, kDusk});
    dusk.setPosition(anvil_);
    dusk.setOpacity(0);
    dusk.run(sequence({fadeIn(0.3), delay(kLastTap - 0.3), fadeOut(kEnd - kLastTap)}));
}

/// The hero comes off his pedestal with the hammer.
void StrengthenShow::callSmith() {
    Skeleton* standing = smithy::standingHero(parts_.screen);
    if (!standing || !standing->has("forge")) return;
    smith_ = raiseCopy(*standing);
    hammer_ = root().add<Sprite>(res::common("smi_forgeSwing"));
    hammer_->setAnchor((kHammerWidth - 60 - kHandle) / kHammerWidth, 0.5f);
    // The handle lies between his hands, and leaves his face free.
    raiseCopy(*standing).showOnly({"head", "near_arm", "near_forearm", "near_hand"});
    standing_ = *standing;
    standing_->setVisible(false);
    aimHammer();
}

Skeleton& StrengthenShow::raiseCopy(const Skeleton& standing) {
    auto& copy = static_cast<Skeleton&>(root().attach(standing.clone()));
    copy.setPosition(root().fromWorld(standing.worldPosition()));
    copy.setSpeed(0.4f);
    copy.play("forge", Skeleton::Loop::Once);
    return copy;
}

void StrengthenShow::onUpdate(double seconds) {
    time_ += seconds;
    aimHammer();
}

/// The hammer lies in the hand and points at the piece, or above it while it is lifted.
void StrengthenShow::aimHammer() {
    if (!hammer_ || !smith_) return;
    const Vec2 hand = root().fromWorld(smith_->toWorld(smith_->bonePosition("near_hand")));
    const Vec2 way = anvil_ + kHit - hand;
    const float aim = degrees(std::atan2(way.y, way.x)) + degrees(std::atan2(kFace, kHandle));
    hammer_->setPosition(hand);
    hammer_->setScale(way.length() / std::hypot(kHandle, kFace));
    hammer_->setRotation(-aim - liftAt(time_));
    hammer_->setVisible(time_ > 0.1 && time_ < kEnd - 0.2);
}

/// A material shrinks into a ball of light, which flies into the piece.
void StrengthenShow::melt(const Source& source) {
    Node& light = smithy::lightOver(root(), source.slot, 1);
    cae::GemSynthetic_SlotLight_Squad2Dot(
        {.node = light, .scale = smithy::slotScale(source.slot), .func = [this, &light, vein = &source.vein] {
             vein->setLit(0);
             light.run(sequence({moveTo(0.2, anvil_), removeSelf()}));
         }});
    performWithDelay([thing = Ref<Node>(source.slot.get("Thing"))] { UICommModule::put(*thing, nullptr); }, 0.3);
}

/// The piece itself or the coins light up and move over to where the stronger piece appears.
void StrengthenShow::carry(const Source& source) {
    Node& thing = root().attach(source.slot.get("Thing").clone());
    thing.setPosition(smithy::middleOf(source.slot, root()));
    thing.setAnchor(0.5f, 0.5f);
    UICommModule::put(source.slot.get("Thing"), nullptr);
    cae::GemSynthetic_SlotLight_Squad({.node = smithy::lightOver(thing, thing),
                                       .scale = smithy::slotScale(thing),
                                       .func = [this, &thing, vein = &source.vein] {
                                           vein->setLit(0);
                                           thing.run(sequence({moveTo(0.2, anvil_).ease(Ease::SineIn), removeSelf()}));
                                       }});
}

void StrengthenShow::strike() {
    constexpr float kShake = 4, kTilt = 5;
    cae::PlayJsonAnim("forge_blow", "clang", {.node = root(), .pos = anvil_ + kHit, .z = 2});
    const Vec2 rest = parts_.panel.position();
    parts_.panel.run(during(0.3, [rest](Node& panel, float share) {
        panel.setPosition(rest + Vec2{0, punch(kShake, share)});
    }));
    parts_.piece.run(sequence({rotateTo(0, kTilt), delay(0.35), rotateTo(0.3, 0)}));
}

void StrengthenShow::tap() {
    cae::PlayJsonAnim("forge_blow", "tink", {.node = root(), .pos = anvil_ + kHit, .z = 2});
    cae::PlayJsonAnim("light_s", "light_s", {.node = root(), .pos = anvil_, .z = 2, .scale = 2});
    done_();
}
