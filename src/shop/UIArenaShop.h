#pragma once

#include "framework/Behavior.h"
#include "framework/SceneM.h"
#include "shop/DMArenaShop.h"

/// The arena's shop, where its old gatekeeper sells for honour. The way back leads to the arena.
class UIArenaShop : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "uiArenaShop", "res/asset/arenaScene/atlas/ArenaShop_1.json", {.priority = -1, .z = 998}};
    void onEnter() override;

private:
    void refreshShop(const UpDateArenaGoods& news);
    void showPlace(Node& place, const DMArenaShop::ArenaShopGoods& goods);
    void askRefresh();
};
