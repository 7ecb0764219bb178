#include "battle/BattleFigure.h"

#include "battle/Ultimates.h"
#include "engine/Sprite.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kShadowZ = -10, kBehindZ = -5;
constexpr float kShadowScale = 0.9f;
constexpr int kTossTag = 1;

Ref<Skeleton> addEffect(Node& wearer, const std::string& file, int z) {
    Skeleton& effect = wearer.attach(ObjectFactory::newEffect(file));
    effect.setZ(z);
    return effect;
}

Skeleton::Loop loopOf(WornLight::Way way) {
    return way == WornLight::Way::Forever ? Skeleton::Loop::Forever : Skeleton::Loop::Once;
}

TossPose between(const TossPose& from, const TossPose& to, double now) {
    constexpr float kSquare = 2;
    const double passed = to.time > from.time ? std::clamp((now - from.time) / (to.time - from.time), 0.0, 1.0) : 1;
    const float share = eased(from.ease, static_cast<float>(passed), kSquare);
    return {.at = from.at + (to.at - from.at) * share,
            .scale = from.scale + (to.scale - from.scale) * share,
            .turn = from.turn + (to.turn - from.turn) * share};
}

/// Somebody who turns does it about the middle of his body, and who is pressed stays on the ground.
void stand(Node& figure, const TossPose& pose) {
    const float middle = figure.size().height * pose.scale.y / 2, angle = pose.turn * 0.017453292f;
    figure.setScale(pose.scale.x, pose.scale.y);
    figure.setRotation(pose.turn);
    figure.setPosition(pose.at + Vec2{-std::sin(angle), 1 - std::cos(angle)} * middle);
}

}  // namespace

WornLight::WornLight(Node& wearer, const std::string& file, const std::string& movement, Way way, int z, int repeats,
                     double stays)
    : front_(addEffect(wearer, file, z)), movement_(movement), way_(way) {
    if (!front_->loaded()) {
        remove();
        return;
    }
    const std::string behind = movement + "_behind";
    if (front_->has(behind)) behind_ = addEffect(wearer, file, kBehindZ);
    restart();
    if (way != Way::Once) return;
    for (const Ref<Skeleton>& part : {front_, behind_})
        if (part)
            part->onMoment(*part, [part, repeats, stays](Skeleton::Moment moment, const std::string& played) mutable {
                if (moment != Skeleton::Moment::Complete) return;
                if (repeats-- > 0) return part->play(played, Skeleton::Loop::Once);
                stays > 0 ? void(part->run(sequence({delay(stays), removeSelf()}))) : part->remove();
            });
}

void WornLight::remove() const {
    if (front_) front_->remove();
    if (behind_) behind_->remove();
}
void WornLight::setPosition(Vec2 position) const {
    for (const Ref<Skeleton>& part : {front_, behind_})
        if (part) part->setPosition(position);
}
void WornLight::setScale(Vec2 scale) const {
    for (const Ref<Skeleton>& part : {front_, behind_})
        if (part) part->setScale(part->scale().x * scale.x, part->scale().y * scale.y);
}
void WornLight::setVisible(bool visible) const {
    for (const Ref<Skeleton>& part : {front_, behind_})
        if (part) part->setVisible(visible);
}
void WornLight::hold(bool held) const {
    for (const Ref<Skeleton>& part : {front_, behind_})
        if (part) held ? part->pause() : part->resume();
}
void WornLight::restart() const {
    if (front_) front_->play(movement_, loopOf(way_));
    if (behind_) behind_->play(movement_ + "_behind", loopOf(way_));
}

BattleFigure::BattleFigure(Node& ground, const std::string& figure, float drawn)
    : name_(figure), stand_(ground.add<Node>()), body_(stand_->add<Node>()) {
    stand_->setName(figure);
    stand_->setAnchor(0, 0);
    body_->setName("Body");
    body_->setScale(drawn);
    figure_ = body_->attach(ObjectFactory::newArmature(fightingFigure(figure)));
    figure_->setAnchor(0.5f, 0);
}

BattleFigure::~BattleFigure() {
    if (stand_) stand_->remove();
}

Vec2 BattleFigure::middle() const {
    return position() + Vec2{0, size().height * scale_ / 2};
}
Vec2 BattleFigure::top() const {
    return position() + Vec2{0, size().height * scale_};
}
float BattleFigure::width() const {
    return size().width * scale_;
}

void BattleFigure::castShadow() {
    Sprite& shadow = body_->add<Sprite>(res::picture("comm_shadow"));
    shadow.setScale(kShadowScale);
    shadow.setZ(kShadowZ);
}

void BattleFigure::setScale(float scale) {
    scale_ = scale;
    apply();
}
void BattleFigure::look(bool right) {
    right_ = right;
    apply();
}
void BattleFigure::face(bool away) {
    away_ = away;
    apply();
}
void BattleFigure::apply() {
    stand_->setScale(right_ != away_ ? scale_ : -scale_, scale_);
    turned();
}

void BattleFigure::play(const std::string& movement, bool loops) {
    held_ = false;
    figure_->play(movement, loops ? Skeleton::Loop::Forever : Skeleton::Loop::Once);
    pauseOrResume();
}
void BattleFigure::hold(bool held) {
    held_ = held;
    pauseOrResume();
}
void BattleFigure::freeze(bool frozen) {
    frozen_ = frozen;
    pauseOrResume();
}
void BattleFigure::toss(std::vector<TossPose> poses) {
    if (poses.empty()) return;
    figure_->stopAction(kTossTag);
    const double length = poses.back().time;
    figure_->run(during(length,
                        [poses = std::move(poses), length](Node& figure, float share) {
                            if (share >= 1) return stand(figure, {});
                            const double now = share * length;
                            std::size_t next = 1;
                            while (next + 1 < poses.size() && poses[next].time <= now) ++next;
                            stand(figure, between(poses[next - 1], poses[std::min(next, poses.size() - 1)], now));
                        }),
                 kTossTag);
}
void BattleFigure::pauseOrResume() {
    if (held_ || (frozen_ && figure_->movement() == "stand"))
        figure_->pause();
    else
        figure_->resume();
}
