#include "effects/LightOutline.h"

#include "engine/Renderer.h"

#include <cmath>
#include <numbers>

namespace {

constexpr Color kGold{255, 214, 92, 255};
constexpr int kDirections = 8;

/// The light is made of copies that stand round the middle. Those farther out are fainter.
struct Ring {
    float radius;
    std::uint8_t opacity;
};
constexpr Ring kRings[] = {{2.5f, 90}, {5, 42}, {8, 20}};

}  // namespace

void LightOutline::visit(Renderer& renderer, const Paint& parent) {
    const Paint own = paintFrom(parent);
    for (const auto& [radius, opacity] : kRings)
        for (int i = 0; i < kDirections; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kDirections;
            Paint light = own;
            light.transform = own.transform * Affine{1, 0, 0, 1, radius * std::cos(angle), radius * std::sin(angle)};
            light.color = own.color * Color{kGold.r, kGold.g, kGold.b, opacity};
            light.additive = light.shape = true;
            for (const std::unique_ptr<Node>& child : children()) visitOther(*child, renderer, light);
        }
    visitInside(renderer, own);
}

std::unique_ptr<Node> LightOutline::blank() const {
    return std::make_unique<LightOutline>();
}
