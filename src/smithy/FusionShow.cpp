#include "smithy/FusionShow.h"

#include "effects/Players.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "smithy/SmithyParts.h"
#include "smithy/Vein.h"
#include "uikit/UICommModule.h"

namespace {

// All times are seconds.
constexpr double kFlash = 0.4;                          // the places flash before the light begins to burn
constexpr double kPlace = 0.4;                          // the light's way from one place to the next
constexpr double kRise = 0.3;                           // the hammer's way out of the dark
constexpr double kHang = 1.0;                           // from the beginning of the silence until the hammer falls
constexpr double kFirstBeat = 0.1, kSecondBeat = 0.55;  // of the gem's heart, after the silence began
constexpr double kFall = 2 / 24.0;                      // the blow takes two frames
constexpr double kOutcome = 1.2, kBack = 0.3;           // how long the outcome stays, and how long it fades

constexpr int kStageZ = 3;                        // over the panels, the top bar and the windows
enum Layer { Dark, Light, Gem, Hammer, Sparks };  // z on the stage
constexpr float kDarkness = 1700;                 // the width of the darkness, in points
constexpr int kDim = 200, kAftermath = 150;       // its opacity while the light burns, and after the blow
constexpr float kHammerAnchor = 60 / 410.0f;      // from the head's end of its picture to the head's middle
constexpr Vec2 kHangs{60, 218}, kStrikes{8, 72};  // the middle of the hammer's head, from the middle of the gem

}  // namespace

void FusionShow::play(Parts parts) {
    Node& stage = parts.screen.add<Node>();
    stage.setAnchor(0, 0);
    stage.setZ(kStageZ);
    addComponent<FusionShow>(stage, std::move(parts));
}

void FusionShow::onEnter() {
    lockTouches();
    volume_ = Audio::getMusicVolume();
    showResting(false);
    middle_ = smithy::middleOf(parts_.target, root());

    dark_ = root().add<Sprite>(res::common("smi_hush"));
    dark_->setSize(Size{kDarkness, kDarkness});
    dark_->setPosition(middle_);
    dark_->setOpacity(0);
    for (const Seat& seat : parts_.seats)
        cae::GemSynthetic_SlotLight_Squad(
            {.node = smithy::lightOver(root(), seat.place, Light), .scale = smithy::slotScale(seat.place)});
    const std::size_t count = parts_.seats.size();
    for (std::size_t seat = count; seat > 0; --seat)
        performWithDelay([this, seat] { burn(seat); }, kFlash + kPlace * static_cast<double>(count - seat));
    performWithDelay([this] { hush(); }, kFlash + kPlace * static_cast<double>(count));
}

void FusionShow::onExit() {
    Audio::setMusicVolume(volume_);
    showResting(true);
}

void FusionShow::showResting(bool shown) const {
    if (Node* hammer = parts_.screen.find("RestingHammer")) hammer->setVisible(shown);
}

/// The light leaves a place and runs on to the one before it. With each place, some of the room's light and of the
/// music goes out.
void FusionShow::burn(std::size_t seat) {
    const Seat& left = parts_.seats[seat - 1];
    const float out = static_cast<float>(parts_.seats.size() - seat + 1) / static_cast<float>(parts_.seats.size());
    if (!spark_) {
        spark_ = root().add<Node>();
        spark_->setZ(Light);
        cae::PlayJsonAnim("rune_ball", "show", {.node = *spark_}, WrapMode::Loop);
    }
    if (parts_.shortcut) parts_.shortcut->setLit(0);
    UICommModule::put(left.place.get("Img_Add"), nullptr);
    Vein* vein = &left.vein;
    spark_->run(during(kPlace, [this, vein](Node& spark, float share) {
        vein->burn(share);
        spark.setPosition(root().fromWorld(vein->toWorld(vein->at(share))));
    }));
    dark_->run(fadeTo(kPlace, static_cast<int>(kDim * out)));
    Audio::setMusicVolume(volume_ * (1 - out));
}

/// Silence. Only the gem can be seen, and the hammer over it.
void FusionShow::hush() {
    spark_->remove();
    dark_->run(fadeTo(0.1, 255));
    liftOutOfTheDark();
    raiseHammer();
    performWithDelay([this] { beat(); }, kFirstBeat);
    performWithDelay([this] { beat(); }, kSecondBeat);
    performWithDelay([this] { fall(); }, kHang);
}

void FusionShow::liftOutOfTheDark() {
    const auto lift = [this](const Node& node) -> Node& {
        Node& copy = root().attach(node.clone());
        copy.setPosition(root().fromWorld(node.worldPosition()));
        copy.setZ(Gem);
        return copy;
    };
    for (const Node* node : parts_.lit) lifted_.push_back(&lift(*node));
    gem_ = lift(parts_.target);
    Sprite& still = root().add<Sprite>(res::common("smi_still"));
    still.setPosition(middle_ + Vec2{0, -30});
    still.setZ(Light);
    still.run(sequence({fadeIn(0.1), delay(kHang - 0.1), fadeOut(kFall), removeSelf()}));
}

void FusionShow::raiseHammer() {
    hammer_ = root().add<Sprite>(res::common("smi_forgeHush"));
    hammer_->setAnchor(1 - kHammerAnchor, 0.5f);
    hammer_->setScale(-1.3f, 1.3f);  // its handle leaves to the right
    hammer_->setRotation(17);
    hammer_->setZ(Hammer);
    hammer_->setOpacity(0);
    hammer_->setPosition(middle_ + kHangs - Vec2{0, 70});
    hammer_->run(together({fadeIn(kRise), moveTo(kRise, middle_ + kHangs).ease(Ease::SineOut)}));
}

void FusionShow::beat() {
    cae::PlayJsonAnim("forge_beat", "beat", {.node = root(), .pos = middle_, .z = Light});
    gem_->run(sequence({scaleTo(0.06, 1.08f), scaleTo(0.3, 1)}));
}

void FusionShow::fall() {
    hammer_->run(together({moveTo(kFall, middle_ + kStrikes + Vec2{0, 30}), rotateTo(kFall, 4)}));
    performWithDelay(
        [this] {
            hammer_->setPicture(res::common("smi_forgeHammer"));
            dark_->run(fadeTo(0.1, kAftermath));
            for (Node* node : lifted_) node->setVisible(false);
            gem_->setVisible(false);
            parts_.gem != 0 ? hold() : shatter();
            parts_.tell();
            performWithDelay([this] { end(); }, kOutcome);
        },
        kFall);
}

/// The hammer jumps back from a gem that is whole and shines.
void FusionShow::hold() {
    constexpr Vec2 kThrown{152, 112};
    constexpr float kSettled = 1.35f;  // how large the new gem stays
    Audio::playSound("fusionHeld");
    cae::PlayJsonAnim("forge_fused", "held", {.node = root(), .pos = middle_, .z = Light});
    hammer_->run(together(
        {moveTo(0.12, middle_ + kThrown).ease(Ease::SineOut), rotateTo(0.12, 46), scaleTo(0.12, -1.05f, 1.05f)}));
    if (Node* shoe = parts_.screen.find("ShoeLit")) {
        shoe->setVisible(true);
        shoe->run(sequence({fadeIn(0.05), delay(kOutcome), fadeOut(kBack), hide()}));
    }
    if (std::unique_ptr<Node> made = UICommModule::createItemImg(parts_.gem)) {
        Node& gem = root().attach(std::move(made));
        gem.setPosition(middle_);
        gem.setZ(Gem);
        gem.run(sequence({scaleTo(0.1, 1.5f * kSettled), scaleTo(0.3, kSettled).ease(Ease::BackOut)}));
    }
}

/// The hammer goes through. Pieces fly, and sink as dust.
void FusionShow::shatter() {
    Audio::playSound("fusionBroke");
    hammer_->run(together({moveTo(0.04, middle_ + kStrikes), scaleTo(0.04, -1.2f, 1.2f)}));
    cae::PlayJsonAnim("forge_broke", "broke", {.node = root(), .pos = middle_, .z = Sparks});
    cae::PlayJsonAnim("forge_shards", "fly", {.node = root(), .pos = middle_, .z = Sparks}).setColor(parts_.light);
}

void FusionShow::end() {
    parts_.done();
    Audio::setMusicVolume(volume_);
    for (const std::unique_ptr<Node>& part : root().children()) part->run(fadeOut(kBack));
    performWithDelay([this] { root().remove(); }, kBack);
}
