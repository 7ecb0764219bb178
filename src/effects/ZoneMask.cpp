#include "effects/cae.h"
#include "engine/Clip.h"
#include "engine/Layers.h"
#include "engine/Touch.h"
#include "framework/ResM.h"

namespace {

constexpr Color kDark{13, 1, 1, 255};
constexpr int kOpacity = 96;
constexpr float kRing = 10;      // by which its picture is larger than the hole
constexpr int kPriority = -180;  // before every screen, but behind the waiting box and the dialogs

/// The ring of light along the edge of a hole. Its line is as wide round a large hole as round a small one.
std::string ringAround(const std::string& mask, Size hole) {
    if (mask == res::common("comm_squareMask")) return res::common("comm_ringSquare");
    if (mask == res::common("comm_rectangleMask")) return res::common("comm_ringRectangle");
    constexpr float kSmall = 65, kMiddle = 120, kLarge = 200;
    const float size = std::max(hole.width, hole.height);
    return res::common(size < kSmall    ? "comm_ringSmall"
                       : size < kMiddle ? "comm_ringMiddle"
                       : size < kLarge  ? "comm_ringLarge"
                                        : "comm_ringHuge");
}

/// Shows the darkness with its hole, and gives half the size in which touches come through.
Vec2 darken(Node& place, const cae::ZoneMask& mask) {
    auto& edge = place.add<Sprite>(mask.img);
    const Size hole{edge.size().width * mask.scale.x, edge.size().height * mask.scale.y};
    auto fit = [&](Sprite& picture) {
        picture.setPosition(mask.pos);
        picture.setSize(hole);
    };
    const Size usual = edge.size();
    fit(edge);
    edge.setOpacity(kOpacity);
    auto& dark = place.add<Clip>();
    dark.setInverted(true);
    dark.setAlphaThreshold(0.01f);
    fit(dark.mask<Sprite>(mask.img));
    dark.add<ColorLayer>(kDark, kOpacity);
    auto& ring = place.add<Sprite>(ringAround(mask.img, hole));
    ring.setPosition(mask.pos);
    ring.setSize(hole.width + 2 * kRing, hole.height + 2 * kRing);
    return Vec2{usual.width, usual.height} * 0.5f * mask.touchSize.value_or(mask.scale);
}

}  // namespace

void cae::CreateZoneMask(const ZoneMask& mask) {
    Node& place = mask.node.add<Node>();
    Vec2 half = mask.size.value_or(Vec2{});
    if (!mask.img.empty()) {
        const Vec2 usual = darken(place, mask);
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
