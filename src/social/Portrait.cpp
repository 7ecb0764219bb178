#include "social/Portrait.h"

#include "catalogue/HeroM.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"

#include <fmt/format.h>

namespace {

// Shares of the frame's size
constexpr float kHead = 1.45f;  // how wide the picture of the head is
constexpr float kRim = 0.065f;  // on which the head stands

}  // namespace

std::unique_ptr<Node> createPortrait(int hero, float size) {
    auto portrait = std::make_unique<Node>();
    portrait->setSize(Size{size, size});
    Sprite& frame = portrait->add<Sprite>(res::common(fmt::format("soc_head{}", HeroM::getCareerID(hero))));
    frame.setPosition(size / 2, size / 2);
    frame.setSize(Size{size, size});

    Sprite& head = portrait->add<Sprite>(HeroM::getIconPath(hero));
    if (head.size().width > 0) head.setScale(size * kHead / head.size().width);
    head.setAnchor(0.5f, 0);
    head.setPosition(size / 2, size * kRim);
    return portrait;
}
