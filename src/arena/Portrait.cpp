#include "arena/Portrait.h"

#include "catalogue/HeroM.h"
#include "framework/ResM.h"

void showPortrait(Panel& frame, int hero) {
    constexpr float kRim = 5, kHead = 1.2f;  // how wide the picture of the head is, as a share of the frame
    frame.removeChildren();
    const std::string picture = HeroM::isHero(hero) ? HeroM::getIconPath(hero) : std::string();
    if (picture.empty()) return;
    frame.setBackground(res::picture(HeroM::getCareerIDIcon(hero) + "_ground"));
    Sprite& head = frame.add<Sprite>(picture);
    if (head.size().width > 0) head.setScale(frame.size().width * kHead / head.size().width);
    head.setAnchor(0.5f, 0);
    head.setPosition(frame.size().width / 2, kRim);
}
