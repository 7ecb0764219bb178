#include "battle/BattleEffects.h"

#include "battle/Ultimates.h"
#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"
#include "engine/Digits.h"
#include "engine/Label.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"

#include <cmath>
#include <cstdlib>

namespace {

constexpr float kGroundScale = 0.85f;
constexpr int kLightZ = 1000, kMissileZ = 100, kUnderFeetZ = -1, kCarryZ = 200, kTextZ = 1100, kScreenZ = 1000;

// Missiles
constexpr double kThrown = 0.3;
constexpr float kThrownTilt = -45, kThrownTurn = 110, kThrownHigh = 250;

// Numbers: digits of a strip that begins with the sign
constexpr Size kDigit{20, 28};
constexpr char kFirstDigit = '/';
constexpr float kNumberAside = 30, kCriticalLarger = 0.5f, kNumberRises = 50, kApart = 1.1f;

// Texts
constexpr float kTextSize = 40, kTextOutline = 2.5f;
constexpr float kEdge = 8, kDials = 140;
constexpr float kLines[] = {0, 64, 112};  // how far over a head the lines of words stand
constexpr double kMakesWay = 0.1, kGrow = 0.2, kSkillNameStays = 1.1, kWordFades = 1, kRuneNameStays = 2;
constexpr float kRuneNameHeight = 350;

constexpr double kCarryFlight = 0.5;

/// Where something makes way for the dials in the corners of the screen.
enum class Way { Below, Beside };

/// Moves a point until something of that size around it is whole on the screen and clear of the dials.
Vec2 onScreen(const Battlefield& field, Vec2 at, Size size, Way way = Way::Below) {
    const float scale = field.layer().scale().x, half = size.width * scale / 2 + kEdge;
    const float highest = Screen.height - kDials - size.height * scale / 2;
    Vec2 screen = field.toScreen(at);
    screen.x = std::clamp(screen.x, half, std::max(Screen.width - half, half));
    if (screen.y > highest && way == Way::Beside)
        screen.x = std::clamp(screen.x, half + kDials, Screen.width - half - kDials);
    else if (std::min(screen.x, Screen.width - screen.x) < half + kDials)
        screen.y = std::min(screen.y, highest);
    return field.fromScreen(screen);
}

Label& addText(Node& ground, const std::string& text, Color color) {
    Label& label = ground.add<Label>(text, ccs::outlined(kTextSize, color, kTextOutline));
    label.setZ(kTextZ);
    return label;
}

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
        WornLight shown(wearer, file, effect.effectName, WornLight::Way::Once, effect.zorder.value_or(z));
        shown.setPosition(effect.pos);
        std::erase_if(lights_, [](const WornLight& light) { return !light; });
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
        shown.setScale({kGroundScale, kGroundScale});
    } else if (effect.ptype == EffectEventEntry::FirstTarget) {
        if (BattleFigure* target = find_(light.target)) play(target->node(), kLightZ).setPosition({});
    } else if (figure) {
        play(figure->node(), kLightZ);
    }
}

void BattleEffects::shine(const cue::Shine& shine) {
    BattleFigure* target = find_(shine.who);
    if (!target) return;
    const Impact& impact = shine.effect;
    const WornLight shown(target->node(), impact.look.animation, impact.look.mov, WornLight::Way::Once, impact.zorder);
    shown.setPosition(impact.pos);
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
    Vec2 start = made.sptype == Group::None ? from->position() : field_.place(made.sptype, fly.own);
    start += Vec2{side * made.pos1.x, made.pos1.y};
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
    missile.run(sequence({together({rotateBy(kThrown, kThrownTurn),
                                    curveTo(kThrown, missile.position() + up, end + up, end)}),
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
    held.run(sequence({delay(carry.castTime), call(cast),
                       together({moveTo(kCarryFlight, field_.fromScreen(carry.pos)),
                                 scaleTo(kCarryFlight, side * carry.scale, carry.scale)}),
                       call(splash), delay(std::max(carry.delayTime - carry.castTime - kCarryFlight, 0.0)),
                       removeSelf()}));
}

void BattleEffects::mirage(const cue::Mirage& cue) {
    const BattleFigure *from = find_(cue.who), *target = find_(cue.target);
    if (!from || !target) return;
    const MirrorImage& made = cue.image;
    Node& image = ground_.add<Node>();
    image.setPosition(from->position());
    image.setZ(from->node().z());
    image.setScale(from->looksRight() ? kGroundScale : -kGroundScale, kGroundScale);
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

void BattleEffects::number(const BattleFighter& fighter, int amount, bool gain, bool critical) {
    StripLabel& digits = ground_.add<StripLabel>(kFirstDigit + std::to_string(std::abs(static_cast<long>(amount))),
                                                 res::picture(gain ? "comm_num_green" : "comm_num_red"), kDigit,
                                                 kFirstDigit);
    digits.setName("LifeChange");
    const float larger = critical ? kCriticalLarger : 0;
    // Older ones make way, or two numbers would read as one.
    std::vector<Ref<Node>>& older = numbers_[fighter.id()];
    std::erase_if(older, [](const Ref<Node>& one) { return !one; });
    for (const Ref<Node>& one : older) one->run(moveBy(kMakesWay, {0, kDigit.height * kApart}));
    older.emplace_back(digits);
    const Size size{digits.size().width * (1 + larger), digits.size().height * (1 + larger)};
    const Vec2 half{size.width / 2, size.height / 2};
    digits.setAnchor(0, 0);
    digits.setPosition(onScreen(field_, fighter.overHead() + half - Vec2{kNumberAside, 0}, size) - half);
    digits.setZ(kTextZ);
    digits.setOpacity(0);
    digits.run(fadeIn(0.3));
    digits.run(sequence({scaleTo(0.3, 1.5f + larger), scaleTo(0.1, 1 + larger), delay(1), moveBy(1.2, {0, kNumberRises}),
                         fadeOut(0.6), removeSelf()}));
}

void BattleEffects::word(const cue::Word& word) {
    constexpr const char* kPictures[] = {"battle_dodge_cn", "battle_block_cn", "battle_mimmune_cn",
                                         "battle_pimmune_cn"};
    const BattleFigure* fighter = find_(word.who);
    Sprite& shown = ground_.add<Sprite>(res::picture(kPictures[word.kind]));
    shown.setPosition(fighter ? onScreen(field_, fighter->top() + Vec2{0, kLines[word.line]}, shown.size(),
                                         word.line > 0 ? Way::Beside : Way::Below)
                              : field_.fromScreen({Screen.cx, Screen.cy}));
    shown.setZ(kTextZ);
    shown.setOpacity(0);
    shown.run(sequence({fadeIn(kWordFades), fadeOut(kWordFades), removeSelf()}));
}

void BattleEffects::skillName(const cue::SkillName& name) {
    const BattleFigure* fighter = find_(name.who);
    if (!fighter) return;
    Label& label = addText(ground_, SkillM::getDispName(name.skill), ccs::COLOR_G_BLUE);
    label.setPosition(onScreen(field_, fighter->top(), label.size()));
    label.setScale(0);
    label.run(sequence({scaleTo(kGrow, 1), delay(kSkillNameStays), scaleTo(kGrow, 0), removeSelf()}));
}

void BattleEffects::runeName(const cue::RuneName& name) {
    Label& label = addText(ground_, RuneM::getName(name.rune), ccs::COLOR_G_YELLOW);
    label.setPosition(field_.fromScreen({name.own ? -300.0f : 1000.0f, kRuneNameHeight}));
    label.run(sequence({moveTo(kGrow, field_.fromScreen({name.own ? 530.0f : 330.0f, kRuneNameHeight})),
                        delay(kRuneNameStays), removeSelf()}));
}
