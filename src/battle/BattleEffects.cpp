#include "battle/BattleEffects.h"

#include "battle/Ultimates.h"
#include "engine/Sprite.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/Screen.h"

#include <cmath>

namespace {

constexpr float kGroundScale = 0.85f;
constexpr int kLightZ = 1000, kMissileZ = 100, kUnderFeetZ = -1, kCarryZ = 200, kScreenZ = 1000;

// Missiles
constexpr double kThrown = 0.3;
constexpr float kThrownTilt = -45, kThrownTurn = 110, kThrownHigh = 250;

constexpr double kCarryFlight = 0.5;

}  // namespace

float getRotation(Vec2 from, Vec2 to) {
    return -std::atan2(to.y - from.y, std::abs(to.x - from.x)) * 57.29578f;
}

BattleEffects::~BattleEffects() {
    if (splash_) splash_->remove();
}

void BattleEffects::light(const cue::Light& light, bool ownActs) {
    BattleFigure* figure = find_(light.who);
    const EffectEventEntry& effect = light.effect;
    const std::string file = effect.animName.empty() && figure ? figure->name() + "_effect" : effect.animName;
    auto play = [&](Node& wearer, int z) {
        WornLight shown(wearer, file, effect.effectName, WornLight::Way::Once, effect.zorder.value_or(z), effect.pnum,
                        effect.time);
        shown.setPosition(effect.pos);
        std::erase_if(lights_, [](const WornLight& one) { return !one; });
        lights_.push_back(shown);
        return shown;
    };
    if (effect.group != Group::None) {
        const WornLight shown = play(ground_, kLightZ);
        shown.setPosition(field_.place(effect.group, ownActs));
        if (!ownActs) shown.setScale({-1, 1});
    } else if (effect.ptype == EffectEventEntry::Ground && figure) {
        const WornLight shown = play(ground_, kUnderFeetZ);
        shown.setPosition(figure->position() + effect.pos);
        shown.setScale({kGroundScale * figure->drawn(), kGroundScale * figure->drawn()});
    } else if (effect.ptype == EffectEventEntry::FirstTarget) {
        if (BattleFigure* target = find_(light.target)) play(target->body(), kLightZ).setPosition({});
    } else if (figure) {
        play(figure->body(), kLightZ);
    }
}

void BattleEffects::shine(const cue::Shine& shine) {
    BattleFigure* target = find_(shine.who);
    if (!target) return;
    const Impact& impact = shine.effect;
    const std::string file = impact.look.animation.empty() ? target->name() + "_effect" : impact.look.animation;
    const float high = target->skeleton().size().height * static_cast<float>(impact.at) / 2;
    const WornLight shown(target->body(), file, impact.look.mov, WornLight::Way::Once, impact.zorder);
    shown.setPosition(impact.pos + Vec2{0, high});
    shown.setScale({-1, 1});  // it comes from where he looks
}

Vec2 BattleEffects::endOf(const cue::Fly& fly, const BattleFigure& target) const {
    const Missile& missile = fly.missile;
    Vec2 end = missile.eptype == Missile::Middle ? target.middle() : target.position();
    if (missile.epgroup != Group::None) end = field_.place(missile.epgroup, fly.own);
    return end + missile.pos2;
}

void BattleEffects::fly(const cue::Fly& fly) {
    const BattleFigure *from = find_(fly.from), *target = find_(fly.target);
    if (!from || !target) return;
    const Missile& made = fly.missile;
    const float side = fly.own ? 1 : -1;
    const bool fromHim = made.sptype == Group::None;
    const Vec2 aside{side * made.pos1.x, made.pos1.y};
    const Vec2 start = fromHim ? from->position() + aside * from->drawn() : field_.place(made.sptype, fly.own) + aside;
    Vec2 end = endOf(fly, *target);
    const float angle = getRotation(start, end);

    Skeleton& missile = ground_.attach(ObjectFactory::newEffect(made.look.animation));
    missile.setAnchor(made.anpos);
    missile.setPosition(start);
    missile.setZ(made.zOrder);
    missile.play(made.look.mov);
    if (made.mtype == Missile::Thrown) return throwIt(missile, end);
    if (made.mtype == Missile::Linked) {
        missile.setZ(kMissileZ);
        missile.setAnchor(0, 0.5f);
        missile.setRotation(side * angle);
        missile.setScale((end.x - start.x) / missile.size().width, 1);
        missile.run(sequence({delay(made.ttime), removeSelf()}));
        return;
    }
    if (made.mtype == Missile::Piercing) {
        const float edge = field_.fromScreen({fly.own ? Screen.width : 0, 0}).x;
        end = {edge, start.y + std::abs(edge - start.x) * std::tan(-angle / 57.29578f)};
    } else {
        end.x -= side * missile.size().width / 2;  // its tip meets the target
    }
    missile.setScale(side * kGroundScale, kGroundScale);
    missile.setRotation(side * angle);
    std::vector<Action> steps{moveTo(made.ttime, end)};
    if (made.btime > 0) steps.push_back(moveTo(made.btime, start));
    steps.push_back(removeSelf());
    missile.run(sequence(steps));
}

void BattleEffects::throwIt(Skeleton& missile, Vec2 end) {
    missile.setRotation(kThrownTilt);
    const Vec2 up{0, kThrownHigh};
    missile.run(
        sequence({together({rotateBy(kThrown, kThrownTurn), curveTo(kThrown, missile.position() + up, end + up, end)}),
                  removeSelf()}));
}

void BattleEffects::carry(const cue::Carry& cue) {
    BattleFigure* target = find_(cue.target);
    if (!target) return;
    const CarryOff& carry = cue.carry;
    const float side = (carry.flip ? -1.0f : 1.0f) * (isOwn(cue.target) ? -1.0f : 1.0f);
    target->node().setVisible(false);
    target->node().run(sequence({delay(carry.delayTime), show()}));

    Node& held = ground_.add<Node>();
    held.setPosition(target->position());
    held.setZ(kCarryZ);
    held.setScale(side, 1);
    const WornLight light(held, carry.held.animation, carry.held.mov, WornLight::Way::Forever);
    auto cast = [&held, light, carry] {
        if (carry.cast.animation.empty()) return;
        light.remove();
        WornLight(held, carry.cast.animation, carry.cast.mov, WornLight::Way::HoldLastFrame);
    };
    auto splash = [this, rest = carry.delayTime - carry.castTime - kCarryFlight] {
        Sprite& screen = field_.layer().parent()->add<Sprite>(res::picture("screeneffect"));
        screen.setPosition(Screen.cx, Screen.cy);
        screen.setZ(kScreenZ);
        splash_ = screen;
        screen.run(sequence({delay(std::max(rest, 0.0)), removeSelf()}));
    };
    held.run(
        sequence({delay(carry.castTime), call(cast),
                  together({moveTo(kCarryFlight, field_.fromScreen(carry.pos)),
                            scaleTo(kCarryFlight, side * carry.scale, carry.scale)}),
                  call(splash), delay(std::max(carry.delayTime - carry.castTime - kCarryFlight, 0.0)), removeSelf()}));
}

void BattleEffects::mirage(const cue::Mirage& cue) {
    const BattleFigure *from = find_(cue.who), *target = find_(cue.target);
    if (!from || !target) return;
    const MirrorImage& made = cue.image;
    Node& image = ground_.add<Node>();
    image.setPosition(from->position());
    image.setZ(from->node().z());
    const float scale = kGroundScale * from->drawn();
    image.setScale(from->looksRight() ? scale : -scale, scale);
    Skeleton& figure = image.attach(ObjectFactory::newArmature(fightingFigure(made.figure.animation)));
    figure.onMoment(image, [&image](Skeleton::Moment moment, const std::string&) {
        if (moment == Skeleton::Moment::Complete) image.remove();
    });
    figure.play(made.figure.mov, Skeleton::Loop::Once);
    if (made.effectFrame)
        image.run(sequence({delay(Timing::seconds(*made.effectFrame)), call([&image, made] {
                                WornLight(image, made.figure.animation + "_effect", made.figure.mov,
                                          WornLight::Way::Once);
                            })}));
    const float apart = (from->width() + target->width()) / 2 * (from->looksRight() ? 1.0f : -1.0f);
    image.run(moveTo(made.moveTime, target->position() - Vec2{apart, 0}));
    image.run(sequence({delay(made.moveTime / 2), call([&image, z = target->node().z()] { image.setZ(z); })}));
}

void BattleEffects::hold(bool held) {
    for (const WornLight& light : lights_) light.hold(held);
}
