#include "framework/Camera.h"

#include "engine/Layers.h"
#include "engine/Timers.h"
#include "framework/Screen.h"

namespace {

constexpr float kNear = 5;  // a glide that comes so close to its target has arrived
constexpr float kRockSpeed = 600, kRockHeight = 15;
constexpr float kDepthSpeed = 1000, kDeepest = 150;

float along(double passed, double whole) {
    return whole > 0 ? static_cast<float>(std::clamp(passed / whole, 0.0, 1.0)) : 1;
}

/// Tells how many times larger something looks when it has come nearer by this depth.
float magnified(float depth) {
    const float eye = Screen.height * 0.87f;
    return eye / (eye - depth);
}

}  // namespace

void Camera::onAwake() {
    hud_ = root().add<TouchLayer>();
}

void Camera::onExit() {
    for (const Handle& motion : {moving_, following_, shaking_, rocking_, nearing_}) motion.end();
}

void Camera::setBackground(std::string_view picture, int z) {
    background_ = root().add<Sprite>(picture);
    background_->setAnchor(0, 0);
    background_->setPosition(view_);
    background_->setZ(z);
}

void Camera::setHUD(std::unique_ptr<Node> widget) {
    if (!widget) return;
    hud_->attach(std::move(widget));
    hud_->setZ(450);
}

void Camera::removeHUD(Node& widget) {
    if (widget.parent() == hud_.pointer()) widget.remove();
}

void Camera::setPos(Vec2 view) {
    root().setPosition(root().position() + view_ - view);
    view_ = view;
    background_->setPosition(view);
    hud_->setPosition(view);
}

void Camera::moveTo(Vec2 target, float speed, std::function<void()> done) {
    if (speed <= 0) return;
    moving_.end();
    moving_ = timers::everyFrame(*this, [=, this, from = view_, passed = 0.0](double seconds) mutable {
        if (target.x - view_.x < kNear) return stopMoveTo(done);
        const float way = target.x - from.x;
        passed += seconds;
        setPos({from.x + way * eased(Ease::BackInOut, along(passed, way / speed)), from.y});
    });
}

void Camera::stopMoveTo(const std::function<void()>& done) {
    moving_.end();
    if (done) done();
}

void Camera::follow(Node& target) {
    following_.end();
    following_ = timers::everyFrame(*this, [this, followed = Ref<Node>(target)](double) {
        if (followed) setPos(followed->position() - distance_);
    });
}

void Camera::shake(float amplitude, double seconds) {
    shaking_.end();
    shaking_ = timers::everyFrame(*this, [=, this, from = view_, passed = 0.0](double frame) mutable {
        passed += frame;
        setPos({from.x + punch(amplitude, along(passed, seconds)), from.y});
    });
}

void Camera::featureShake(int times) {
    if (rocking_.running() || times <= 0) return;
    rockedFrom_ = view_;
    rocksLeft_ = times;
    rising_ = true;
    rocking_ = timers::everyFrame(*this, [this](double seconds) { rock(seconds); });
}

void Camera::rock(double seconds) {
    const float way = kRockSpeed * static_cast<float>(seconds);
    const float height = std::clamp(view_.y - rockedFrom_.y + (rising_ ? way : -way), -kRockHeight, kRockHeight);
    setPos({rockedFrom_.x, rockedFrom_.y + height});
    if (height >= kRockHeight) rising_ = false;
    if (height > -kRockHeight) return;
    rising_ = true;
    if (--rocksLeft_ == 0) stopFeatureShake();
}

void Camera::stopFeatureShake() {
    if (!rocking_.running()) return;
    rocking_.end();
    setPos(rockedFrom_);
}

void Camera::zoom(bool toTheRight) {
    if (zooming_.running()) return;  // it has to begin at the usual size, to which it returns
    const Vec2 push{(toTheRight ? 1.0f : -1.0f) * Screen.width / 4, 100};
    const Vec2 scale = root().scale();
    zooming_ = root().run(sequence({moveBy(0, push), delay(1), moveBy(0.1, -push), scaleTo(0, scale.x, scale.y)}));
    nearing_ = timers::everyFrame(*this, [this, scale, depth = 0.0f](double seconds) mutable {
        depth = std::min(depth + kDepthSpeed * static_cast<float>(seconds), kDeepest);
        root().setScale(scale.x * magnified(depth), scale.y * magnified(depth));
        if (depth >= kDeepest) nearing_.end();
    });
}
