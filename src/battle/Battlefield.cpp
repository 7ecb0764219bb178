#include "battle/Battlefield.h"

#include "engine/Sprite.h"
#include "engine/Timers.h"
#include "framework/ResM.h"
#include "framework/Screen.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kWidth = 4096;
constexpr float kArenaScale = 1.07f;  // the arena's ground covers the edges of the screen also when it jolts
constexpr float kOffset = 250;        // how far a land reaches beyond the left edge of the screen
constexpr float kOverlap = 3;         // of two pictures that follow each other
constexpr float kFrontLength = 1520;
constexpr int kFarZ = -20, kMiddleZ = -10, kRoadZ = -10, kFrontZ = -9;
constexpr float kMiddleSpeed = -200, kRoadSpeed = 0, kFrontSpeed = 500;  // thousandths of the ground's own way

constexpr float kZoom = 1.3f, kZoomHeight = 50, kLeastFocus = 400;
constexpr double kZoomTime = 0.1;
constexpr int kZoomTag = 1;
constexpr float kArrived = 5;

constexpr FormationPlace kOwnPlaces[] = {{0.33f, 0.46f, 1, 0}, {0.37f, 0.31f, 3, 0.05f}, {0.30f, 0.10f, 5, 0.1f},
                                         {0.10f, 0.46f, 2, 0}, {0.15f, 0.31f, 4, 0.05f}, {0.08f, 0.10f, 6, 0.1f}};

}  // namespace

const FormationPlace& formationPlace(bool own, int place) {
    static const auto foes = [] {
        auto mirrored = std::to_array(kOwnPlaces);
        for (FormationPlace& one : mirrored) one.x = 1 - one.x;
        return mirrored;
    }();
    const auto number = static_cast<std::size_t>(std::clamp(place, 1, 6) - 1);
    return own ? kOwnPlaces[number] : foes[number];
}

Battlefield::Battlefield(Node& scene, const std::string& land) : layer_(&scene.add<Node>()) {
    layer_->setName("Battlefield");
    layer_->setSize(kWidth, Screen.height);
    layer_->setAnchor(0, 0);
    layer_->setZ(1);
    if (land.empty()) {
        Sprite& ground = layer_->add<Sprite>(res::picture("bg_arena"));
        ground.setPosition(Screen.cx, Screen.cy);
        ground.setScale(kArenaScale);
        ground.setZ(kMiddleZ);
        return;
    }
    offset_ = kOffset;
    Sprite& far = scene.add<Sprite>(res::picture(land + "_map4"));
    far.setPosition(Screen.cx, Screen.cy);
    far.setZ(kFarZ);
    addGroup(land + "_map3", 1, kMiddleZ, 0, kMiddleSpeed, true);
    addGroup(land + "_map2", 2, kRoadZ, 0, kRoadSpeed, false);
    addGroup(land + "_map1", 3, kFrontZ, kFrontLength, kFrontSpeed, false);
    rewind();
}

void Battlefield::addGroup(const std::string& picture, int tag, int z, float length, float speed, bool top) {
    Tiles group{.node = &layer_->add<Node>(), .length = length, .speed = speed};
    group.node->setTag(tag);
    group.node->setZ(z);
    for (Node*& tile : group.tiles) {
        tile = &group.node->add<Sprite>(res::picture(picture));
        tile->setAnchor(0, top ? 1 : 0);
        tile->setY(top ? Screen.height : 0);
    }
    if (length == 0) group.length = group.tiles[0]->size().width - kOverlap;
    groups_.push_back(group);
}

Vec2 Battlefield::fromScreen(Vec2 screen) const {
    return layer_->fromWorld(screen);
}
Vec2 Battlefield::toScreen(Vec2 point) const {
    return layer_->toWorld(point);
}
Vec2 Battlefield::toScreenFromAfar(Vec2 point) const {
    return zoomed_ ? layer_->parent()->toWorld(unzoomed_ + point) : toScreen(point);
}

Vec2 Battlefield::place(Group group, bool ownActs) const {
    const auto at = [&](float x) { return fromScreen({Screen.width * x, Screen.height * 0.25f}); };
    switch (group) {
        case Group::Opponents:
            return at(ownActs ? 0.75f : 0.25f);
        case Group::Own:
            return at(ownActs ? 0.25f : 0.75f);
        case Group::OwnFront:
            return at(ownActs ? 0.45f : 0.55f);
        case Group::OpponentsFront:
            return at(ownActs ? 0.55f : 0.45f);
        case Group::Middle:
        case Group::None:
            break;
    }
    return at(0.5f);
}

void Battlefield::advance(float way, double speed, std::function<void()> then) {
    if (zoomed_) rest();
    const float start = layer_->position().x, end = start - way;
    const double total = std::abs(way) / speed;
    moving_.end();
    moving_ = timers::everyFrame(*this, [this, start, end, total, then, passed = 0.0](double seconds) mutable {
        if (std::abs(end - layer_->position().x) < kArrived) {
            moving_.end();
            return then();
        }
        passed += seconds;
        const auto share = static_cast<float>(std::min(passed / total, 1.0));
        layer_->setX(start + (end - start) * eased(Ease::BackInOut, share));
    });
}

void Battlefield::glide(float way, double seconds) {
    if (zoomed_) rest();  // a zoom that ended later would stop the camera
    layer_->run(moveBy(seconds, {-way, 0}));
}

void Battlefield::shake(float amplitude, double seconds) {
    endShake();
    unshaken_ = layer_->position().x;
    shaking_ = timers::everyFrame(*this, [this, amplitude, seconds, passed = 0.0](double frame) mutable {
        passed += frame;
        layer_->setX(unshaken_ + punch(amplitude, static_cast<float>(std::min(passed / seconds, 1.0))));
        if (passed >= seconds) endShake();
    });
}

/// Ends a jolt, and lets the ground lie where it was before.
void Battlefield::endShake() {
    if (shaking_.running()) layer_->setX(unshaken_);
    shaking_.end();
}

void Battlefield::zoomTo(Vec2 focus) {
    if (zoomed_) return;
    zoomed_ = true;
    unzoomed_ = layer_->position();
    const Vec2 center{fromScreen({Screen.cx, 0}).x, kZoomHeight};
    focus.x = std::max(focus.x, kLeastFocus);
    // Scaling about this point brings the focus to the centre.
    Vec2 pivot = (focus * kZoom - center) * (1 / (kZoom - 1));
    pivot.y = std::max(pivot.y, 0.0f);
    // The arena's ground is as wide as the screen, and has to cover it.
    if (groups_.empty()) pivot.x = std::clamp(pivot.x, 0.0f, Screen.width);
    layer_->setAnchorInPlace({pivot.x / layer_->size().width, pivot.y / layer_->size().height});
    layer_->run(scaleTo(kZoomTime, kZoom), kZoomTag);
}

void Battlefield::zoomOut() {
    if (!zoomed_) return;
    layer_->stopAction(kZoomTag);
    layer_->run(sequence({scaleTo(kZoomTime, 1), call([this] { rest(); })}), kZoomTag);
}

void Battlefield::rest() {
    moving_.end();
    endShake();
    layer_->stopActions();
    if (!std::exchange(zoomed_, false)) return;
    layer_->setScale(1);
    layer_->setAnchor(0, 0);
    layer_->setPosition(unzoomed_);
}

void Battlefield::rewind() {
    rest();
    before_ = -offset_;
    layer_->setPosition(-offset_, 0);
    for (Tiles& group : groups_) {
        group.node->setX(0);
        group.tiles[0]->setX(0);
        group.tiles[1]->setX(group.length);
    }
}

void Battlefield::update() {
    if (zoomed_ || layer_->position().x == before_) return;
    const float way = layer_->position().x - before_;
    before_ = layer_->position().x;
    for (Tiles& group : groups_) {
        group.node->setX(group.node->position().x - group.speed * way / 1000);
        while (group.tiles[1]->worldPosition().x < -offset_) {
            group.tiles[0]->setX(group.tiles[1]->position().x + group.length);
            std::swap(group.tiles[0], group.tiles[1]);
        }
    }
}
