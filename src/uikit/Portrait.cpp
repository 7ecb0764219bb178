#include "uikit/Portrait.h"

#include "catalogue/HeroM.h"
#include "framework/ResM.h"

namespace {

/// Lets a head stand on the rim of its frame. `width` is that of its picture, as a share of the frame's.
void addHead(Node& frame, int hero, float width, float rim) {
    Sprite& head = frame.add<Sprite>(HeroM::getIconPath(hero));
    if (head.size().width > 0) head.setScale(frame.size().width * width / head.size().width);
    head.setAnchor(0.5f, 0);
    head.setPosition(frame.size().width / 2, rim);
}

}  // namespace

void showPortrait(Panel& frame, int hero) {
    constexpr float kHead = 1.2f, kRim = 5;
    frame.removeChildren();
    if (!HeroM::isHero(hero) || HeroM::getIconPath(hero).empty()) return;
    frame.setBackground(res::picture(HeroM::getCareerIDIcon(hero) + "_ground"));
    addHead(frame, hero, kHead, kRim);
}

std::unique_ptr<Node> createPortrait(int hero, float size) {
    constexpr float kHead = 1.45f, kRim = 0.065f;  // shares of the frame's size
    auto frame = std::make_unique<Panel>(Size{size, size});
    frame->setBackground(res::common(fmt::format("soc_head{}", HeroM::getCareerID(hero))));
    addHead(*frame, hero, kHead, size * kRim);
    return frame;
}
