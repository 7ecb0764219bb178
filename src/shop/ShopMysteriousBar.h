#pragma once

#include "framework/Behavior.h"
#include "shop/ShopM.h"

/// The mysterious shop: ten places and more on the merchant's shelves, and the refresh that brings other goods.
class ShopMysteriousBar : public Behavior {
public:
    void onEnter() override;

private:
    void enliven();
    void showData(const UpDateMysterGoods& news);
    void showPlace(Node& place, const ShopM::ShopGrid& grid);
    void askRefresh();
};
