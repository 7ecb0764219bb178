#include "effects/LightOutline.h"

#include "engine/Renderer.h"

#include <cmath>
#include <numbers>

namespace {

constexpr Color kGold{255, 226, 120, 255};
constexpr int kDirections = 8;

/// The light is made of copies that stand round the middle. The outer ones only add their light. The inner ones cover
/// what lies behind, or they would be white before a bright ground.
struct Ring {
    float radius;
    std::uint8_t opacity;
    bool adds;
};
constexpr Ring kRings[] = {{8, 18, true}, {5, 30, true}, {3, 110, false}};

}  // namespace

void LightOutline::visit(Renderer& renderer, const Paint& parent) {
    const Paint own = paintFrom(parent);
    for (const auto& [radius, opacity, adds] : kRings)
        for (int i = 0; i < kDirections; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kDirections;
            Paint light = own;
            light.transform = own.transform * Affine{1, 0, 0, 1, radius * std::cos(angle), radius * std::sin(angle)};
            light.color = own.color * Color{kGold.r, kGold.g, kGold.b, opacity};
            light.additive |= adds;
            light.shape = true;
            for (const std::unique_ptr<Node>& child : children()) visitOther(*child, renderer, light);
        }
    visitInside(renderer, own);
}
