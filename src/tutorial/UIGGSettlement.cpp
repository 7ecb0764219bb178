#include "tutorial/UIGGSettlement.h"

#include "engine/Layers.h"
#include "framework/ccs.h"
#include "tutorial/GuideLayer.h"

namespace {

constexpr int kDim = 100;
constexpr Vec2 kPlace{460, 320};
constexpr float kSize = 40;

}  // namespace

void UIGGSettlement::onAwake() {
    TouchLayer& layer = root().add<TouchLayer>(guideLayer::kPriority, true);
    layer_ = layer;
    layer.setName(getName());
    layer.setZ(guideLayer::kZ);
    layer.add<ColorLayer>(Color{0, 0, 0, 255}, kDim).onTouch(*this, [this](const Touch& touch) {
        if (touch.began()) remove();
    });
    layer.add<Label>("引导结束", ccs::outlined(kSize)).setPosition(kPlace);  // in every language
}

void UIGGSettlement::onExit() {
    layer_->remove();
}
