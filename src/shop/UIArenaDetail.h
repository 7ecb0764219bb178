#pragma once

#include "framework/Behavior.h"
#include "shop/DMArenaShop.h"

/// Tells what the player has tapped in the arena's shop, and sells it to him.
class UIArenaDetail : public Behavior {
public:
    void onEnter() override;
    void showGoods(const DMArenaShop::ArenaShopGoods& goods);

private:
    void showAttributes(int equipId);

    DMArenaShop::ArenaShopGoods goods_;  // that are shown
};
