#pragma once

#include "framework/Behavior.h"
#include "framework/SceneM.h"

/// The shop: a night stall where a hooded merchant sells what he has found, and by day a store for everyday things. A
/// button leads from one to the other.
class UIShopController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIShopTab", "res/asset/common/atlas/uiShop/uiShop.json", {.touch = true}};
    enum ShopType { MysteriousShop = 1, PropsShop };

    /// Takes the pane that is shown first. Anything but PropsShop is the mysterious shop.
    explicit UIShopController(const Value& first = {}) : first_(first) {}
    void onEnter() override;
    void onExit() override;

private:
    void switchChange(ShopType shown);

    Value first_;
};
