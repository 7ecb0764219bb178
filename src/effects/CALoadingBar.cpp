#include "effects/CALoadingBar.h"

#include "engine/Layers.h"
#include "framework/ResM.h"

void CALoadingBar::onAwake() {
    sky_ = root().add<ColorLayer>(Color{0, 0, 0, 255});
    sky_->setVisible(false);
    auto& picture = sky_->add<Sprite>(res::common("comm_loading_bg"));
    picture.setAnchor(0, 0);
    picture.setOpacity(40);
    bar_ = root().add<LoadingBar>();
    bar_->setPosition(480, 270);
    bar_->setZ(1000);
}

void CALoadingBar::nextResLoaded(int curLoadingNum, std::optional<int> totalLoadingNum) {
    done_ = curLoadingNum;
    if (!totalLoadingNum) return;
    total_ = *totalLoadingNum;
    if (done_ > total_) return;
    sky_->setVisible(true);
    bar_->setPercent(total_ > 0 ? done_ * 100 / total_ : 0);  // at first nobody knows how many there are
}
