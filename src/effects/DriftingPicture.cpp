#include "effects/DriftingPicture.h"

#include "engine/Sprite.h"

#include <cmath>

namespace {

constexpr std::pair<const char*, double> kClouds[] = {{"FarClouds", 4}, {"NearClouds", 9}};  // points a second

void bob(Node* node, Vec2 way, double seconds) {
    if (!node) return;
    node->run(
        sequence({moveBy(seconds, way).ease(Ease::SineInOut), moveBy(seconds, -way).ease(Ease::SineInOut)}).forever());
}

}  // namespace

void DriftingPicture::onAwake() {
    bob(find("Balloon"), {10, 14}, 4.5);
    bob(find("Flyer"), {0, 12}, 1.4);
}

void DriftingPicture::onUpdate(double seconds) {
    passed_ += seconds;
    for (const auto& [name, speed] : kClouds)
        if (auto* clouds = find<Sprite>(name))
            clouds->setRepeat(true, {static_cast<float>(std::fmod(passed_ * speed, clouds->size().width)), 0});
}
