#include "arena/ArenaRank.h"

#include "catalogue/HeroM.h"
#include "effects/cae.h"
#include "engine/Skeleton.h"

void ArenaRank::createFighter() {
    constexpr int kAnybody = 1;
    constexpr float kScale = 0.7f;
    if (figure_) figure_->remove();
    Skeleton& figure =
        cae::CreateRole(root(), HeroM::getAnimationName(player_.captain != 0 ? player_.captain : kAnybody));
    figure_ = figure;
    figure.setScale(kScale);
    const Size size{figure.size().width * kScale, figure.size().height * kScale};
    root().setAnchor(0.5f, 0.5f);
    root().setSize(size);
    figure.setAnchor(0.5f, 0.5f);
    figure.setPosition(size.center());
}
