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
    if (!totalLoadingNum || curLoadingNum > *totalLoadingNum) return;
    sky_->setVisible(true);
    // An update has a total of 0 until the list of its files has come.
    bar_->setPercent(*totalLoadingNum > 0 ? curLoadingNum * 100 / *totalLoadingNum : 0);
}
