#include "social/Portrait.h"

#include "catalogue/HeroM.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <fmt/format.h>

namespace {

// Shares of the frame's size
constexpr float kHead = 1.45f;   // how wide the picture of the head is
constexpr float kRim = 0.065f;   // what the frame's rim covers of it below
constexpr float kInside = 0.4f;  // up to this height the head stays inside the frame

}  // namespace

std::unique_ptr<Node> createPortrait(int hero, float size) {
    auto portrait = std::make_unique<Node>();
    portrait->setSize(Size{size, size});
    Sprite& frame = portrait->add<Sprite>(res::common(fmt::format("soc_head{}", HeroM::getCareerID(hero))));
    frame.setPosition(size / 2, size / 2);
    frame.setSize(Size{size, size});

    const std::string picture = HeroM::getIconPath(hero);
    const Size whole = Sprite(picture).size();
    if (whole.width <= 0) return portrait;
    const float scale = size * kHead / whole.width, seam = size * (kInside - kRim) / scale;
    const float inner = size * (1 - 2 * kRim) / scale;
    const auto add = [&](Rect part) {
        Sprite& shown = portrait->add<Sprite>(picture);
        shown.setPart(part);
        shown.setScale(scale);
        shown.setAnchor(0.5f, 0);
        shown.setPosition(size / 2, size * kRim + part.y * scale);
    };
    add({(whole.width - inner) / 2, 0, inner, seam});
    add({0, seam, whole.width, whole.height - seam});
    return portrait;
}
