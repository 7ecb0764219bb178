#include "effects/cae.h"
#include "engine/Clip.h"
#include "engine/Layers.h"
#include "engine/Touch.h"

namespace {

constexpr Color kDark{13, 1, 1, 255};
constexpr int kOpacity = 96;
constexpr int kPriority = -180;  // before every screen, but behind the waiting box and the dialogs

/// Shows the darkness with its hole, and gives half the size in which touches come through.
Vec2 darken(Node& place, const cae::ZoneMask& mask) {
    auto fit = [&](Sprite& picture) {
        picture.setPosition(mask.pos);
        picture.setScale(mask.scale.x, mask.scale.y);
    };
    auto& edge = place.add<Sprite>(mask.img);
    fit(edge);
    edge.setOpacity(kOpacity);
    auto& dark = place.add<Clip>();
    dark.setInverted(true);
    dark.setAlphaThreshold(0.01f);
    fit(dark.mask<Sprite>(mask.img));
    dark.add<ColorLayer>(kDark, kOpacity);
    return Vec2{edge.size().width, edge.size().height} * 0.5f * mask.touchSize.value_or(mask.scale);
}

}  // namespace

void cae::CreateZoneMask(const ZoneMask& mask) {
    Node& place = mask.node.add<Node>();
    Vec2 half = mask.size.value_or(Vec2{});
    if (!mask.img.empty()) {
        Vec2 usual = darken(place, mask);
        half = mask.size.value_or(usual);
    }
    if (!mask.isTouch) return;

    Rect hole;
    if (!mask.img.empty()) hole = {mask.pos.x - half.x, mask.pos.y - half.y, 2 * half.x, 2 * half.y};
    auto claim = [&place, hole, func = mask.func](const Touch& touch) {
        if (!place.onStage() || !place.shown()) return false;
        if (!func) return !hole.contains(place.fromWorld(touch.at));
        auto told = func;  // it may do away with the mask
        told();
        return true;
    };
    touches::listen(place, {kPriority, true, claim, nullptr});
}
