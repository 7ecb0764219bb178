#pragma once

#include "framework/Behavior.h"
#include "framework/SceneM.h"
#include "shop/ShopM.h"

#include <functional>

/// Sells the player what he has tapped in the shop. It stays open when the server refuses, and closes when the goods
/// are his, or when the shop doesn't offer them any more as it did.
class ShopPopBar : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIItemBuyPanel", "res/asset/common/atlas/uiShop/uiItemBuyPanel.json", {.touch = true}};
    enum ShopPopUpWin {
        MystPopUpWin = 1,  // sells all pieces together, for one price
        PropsPopUpWin      // lets the player choose how many
    };

    /// Takes how many pieces there are. `isOffered` says whether that still holds after the shop was asked anew, and
    /// `buy` is called with the count that the player has chosen.
    ShopPopBar(ShopPopUpWin kind, int id, int num, const ShopPrice& price, std::function<bool()> isOffered,
               std::function<void(int count)> buy)
        : kind_(kind), id_(id), num_(num), price_(price), isOffered_(std::move(isOffered)), buy_(std::move(buy)) {}
    void onEnter() override;

private:
    void choose(int count);

    const ShopPopUpWin kind_;
    const int id_, num_;
    const ShopPrice price_;
    const std::function<bool()> isOffered_;
    const std::function<void(int count)> buy_;
    int count_ = 1;
};
