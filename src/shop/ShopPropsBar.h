#pragma once

#include "framework/Behavior.h"
#include "shop/ShopM.h"

/// The props store: everyday things on four shelves, of which a player can buy so many a day.
class ShopPropsBar : public Behavior {
public:
    void onEnter() override;

private:
    void openShelf(ShopM::StoreType type);
    void showGoods(const UpDateShopGoods& news);
    void showPlace(Node& place, const ShopM::StoreGoods& goods);
    void touchGoods(const ShopM::StoreGoods& goods);
    /// Lets the shelf scroll, or holds it still while a guide points at its first place.
    void PropListTouchEnabled(bool enabled);

    ShopM::StoreType type_ = ShopM::Weapons;
};
