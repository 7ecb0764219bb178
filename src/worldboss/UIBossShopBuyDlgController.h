#pragma once

#include "framework/Behavior.h"

/// Tells what lies on a place of the trader's shelves, and sells it. It closes when something else lies there.
class UIBossShopBuyDlgController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBossShopBuyDlg", "res/asset/bossScene/uiBossShopBuyDlg.json", {.touch = true}};
    /// Takes the number of the place, from 1.
    explicit UIBossShopBuyDlgController(int grid) : grid_(grid) {}
    void onEnter() override;

private:
    void buy();

    int grid_;
};
