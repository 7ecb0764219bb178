#include "settlement/editor/BattleEditorController.h"

#include "framework/ObjectFactory.h"
#include "framework/Screen.h"

namespace {

constexpr const char* kTarget = "boar_raider";
constexpr double kBefore = 3, kWalk = 5;  // seconds
constexpr float kGround = 240, kBeyond = 300, kBeforeEdge = 200;

}  // namespace

void BattleEditorController::onAwake() {
    listen<BattleEidtorAttackFinished>([this] { ++turn_; });
}

void BattleEditorController::go() {
    moveAll("run");
    performWithDelay([this] { bringTarget(); }, kBefore);
}

void BattleEditorController::bringTarget() {
    Skeleton& target = root().attach(ObjectFactory::newArmature(kTarget));
    target.setScale(-1, 1);
    target.setPosition(Screen.width + kBeyond, kGround);
    target.setZ(1);
    animationOf(target).play("stand", WrapMode::Loop);
    addComponent<BattleEditorSetting>(
        target, BattleEditorSetting::Choice{.isAttacker = false, .animationName = "hurt", .roleName = kTarget});
    addComponent<BattleEditorHero>(target);
    teams_.defenders = {target};
    target.run(moveTo(kWalk, {Screen.width - kBeforeEdge, kGround}));
    performWithDelay(
        [this] {
            arrived_();
            moveAll("stand");
            play();
        },
        kWalk);
}

void BattleEditorController::play() {
    if (turn_ >= teams_.attackers.size()) {
        turn_ = 0;
        moveAll("stand");
    }
    if (teams_.attackers.empty()) return;
    if (auto* hero = getComponent<BattleEditorHero>(*teams_.attackers[turn_])) hero->attack(teams_.defenders);
}

void BattleEditorController::moveAll(const char* movement) {
    for (const Ref<Skeleton>& attacker : teams_.attackers)
        if (attacker) animationOf(*attacker).play(movement, WrapMode::Loop);
}
