#pragma once

#include "framework/Behavior.h"

/// The shop of the trader in the boss's lair. He sells for dragon soul coins.
class UIBossShopController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBossShop", "res/asset/bossScene/uiBossShop.json", {.touch = true}};
    void onEnter() override;
    void onUpdate(double) override;
    void onExit() override;

private:
    void followWithEyes();
    void showGoods();
    void showPlace(Node& place, int grid, bool isSold);
    void sold(int grid);
    void askRefresh();
};
