#include "effects/CAFlashingStars.h"

#include "effects/cae.h"

#include <algorithm>

namespace {

constexpr float kFlashingStar = 52;  // the width of the star that the light carries

}  // namespace

CAFlashingStars::CAFlashingStars(const Param& param)
    : stars_(param.obList.begin(), param.obList.end()),
      first_(static_cast<std::size_t>(std::max(param.starIdx, 1) - 1)),
      parent_(param.parent),
      seconds_(param.unitNextTime) {
    std::ranges::stable_sort(stars_, {}, [](auto& one) { return one->position().x; });
}

void CAFlashingStars::onAwake() {
    for (std::size_t i = 0; i < stars_.size(); ++i) stars_[i]->setVisible(i < first_);
    if (first_ < stars_.size()) lightUp(first_);
}

void CAFlashingStars::lightUp(std::size_t star) {
    const Vec2 place = parent_->fromWorld(stars_[star]->worldPosition());
    Node& light = cae::CreateFlashingStars({.node = *parent_, .pos = place, .remove = true});
    const float width = stars_[star]->box().width;
    if (width > 0) light.setScale(width / kFlashingStar);
    lights_.push_back(light);
    performWithDelay(
        [this, star] {
            stars_[star]->setVisible(true);
            if (star + 1 < stars_.size()) lightUp(star + 1);
        },
        seconds_);
}

void CAFlashingStars::onExit() {
    for (const Ref<Node>& light : lights_)
        if (light) light->remove();
    lights_.clear();
}
