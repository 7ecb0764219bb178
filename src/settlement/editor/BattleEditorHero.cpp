#include "settlement/editor/BattleEditorHero.h"

#include "battle/Timing.h"
#include "framework/Animation.h"
#include "settlement/editor/BattleEditorFigure.h"

namespace {

constexpr double kRun = 2;  // seconds to the target, or back

}  // namespace

void BattleEditorHero::onAwake() {
    if (const auto* setting = getComponent<BattleEditorSetting>(root())) choice_ = setting->choice;
    home_ = root().worldPosition();
}

void BattleEditorHero::attack(const std::vector<Ref<Skeleton>>& targets) {
    if (!choice_.isAttacker || targets.empty()) return;
    Animation& animation = animationOf(root());
    for (const FrameEventEntry& entry : Timing::AnimationEventConfig(choice_.roleName)) {
        if (!entry.attack) continue;
        animation.waitFrameEvent(entry.frameEvent, id(), [targets, blow = *entry.attack](auto&) {
            for (const Ref<Skeleton>& target : targets) {
                auto* hero = target ? getComponent<BattleEditorHero>(*target) : nullptr;
                if (!hero) continue;
                if (blow.hit) showImpact(*target, *blow.hit);
                hero->defend(blow.last == true);
            }
        });
    }
    for (const EffectEventEntry& entry : Timing::EffectConfig(choice_.roleName))
        if (entry.action == choice_.animationName)
            animation.waitFrameEvent(entry.frameEvent, id(), [this, entry, target = targets.front()](auto&) {
                if (target) showLight(root(), entry, root().parent()->fromWorld(target->worldPosition()));
            });
    animation.waitAnimationEvent(choice_.animationName, AnimationState::complete, id(),
                                 [this](auto, auto&) { choice_.multiAttack ? finish() : runHome(); });
    if (choice_.multiAttack) return animation.play(choice_.animationName, WrapMode::Once);
    runTo(*targets.front());
    performWithDelay([this] { animationOf(root()).play(choice_.animationName, WrapMode::Once); }, kRun);
}

/// Lets the figure run until both stand side by side, or closer by the chosen distance.
void BattleEditorHero::runTo(const Skeleton& target) {
    const float apart = (target.box().width + root().box().width) / 2 - static_cast<float>(choice_.distance.number());
    const Vec2 place = target.parent()->toWorld(target.position() - Vec2{apart, 0});
    animationOf(root()).play("run", WrapMode::Loop);
    root().run(moveTo(kRun, root().parent()->fromWorld(place)));
}

void BattleEditorHero::runHome() {
    animationOf(root()).play("run", WrapMode::Loop);
    turnAbout();
    root().run(moveTo(kRun, root().parent()->fromWorld(home_)));
    performWithDelay(
        [this] {
            turnAbout();
            finish();
        },
        kRun);
}

void BattleEditorHero::turnAbout() {
    root().setScale(-root().scale().x, root().scale().y);
}

void BattleEditorHero::finish() {
    animationOf(root()).play("stand", WrapMode::Loop);
    NotificationCenter::postEvent(BattleEidtorAttackFinished{});
}

void BattleEditorHero::defend(bool last) {
    Animation& animation = animationOf(root());
    animation.waitAnimationEvent(
        choice_.animationName, AnimationState::complete, id(), [&animation, last](auto, auto&) {
            last ? animation.play("die", WrapMode::Once) : animation.play("stand", WrapMode::Loop);
        });
    animation.waitAnimationEvent("die", AnimationState::complete, id(), [this](auto, auto&) { root().remove(); });
    animation.play(choice_.animationName, WrapMode::Once);
}
