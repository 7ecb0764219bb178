#include "arena/Portrait.h"

#include "catalogue/HeroM.h"
#include "framework/ResM.h"

void showPortrait(Panel& frame, int hero) {
    constexpr float kRim = 5, kHeadWidth = 118;  // points of the head's picture that fill the frame's width
    frame.removeChildren();
    const std::string head = HeroM::isHero(hero) ? HeroM::getIconPath(hero) : std::string();
    if (head.empty()) return;
    frame.setBackground(res::picture(HeroM::getCareerIDIcon(hero) + "_ground"));
    Panel& window = frame.add<Panel>(Size{frame.size().width - 2 * kRim, frame.size().height - 2 * kRim});
    window.setClip(true);
    window.setPosition(frame.size().width / 2, frame.size().height / 2);
    Sprite& face = window.add<Sprite>(head);
    face.setScale(frame.size().width / kHeadWidth);
    face.setAnchor(0.5f, 0);
    face.setPosition(window.size().width / 2, 0);
}
