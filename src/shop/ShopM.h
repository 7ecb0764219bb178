#pragma once

#include "db/DayHours.h"

#include <vector>

/// The mysterious shop has new goods, or one of them was bought.
struct UpDateMysterGoods {
    int place = 0;           // of what was bought; 0 when everything may have changed
    bool isRefresh = false;  // the player has paid for other goods
};
/// The props store has opened, or one of its goods was bought.
struct UpDateShopGoods {
    int ItemID = 0;  // what was bought; 0 when everything may have changed
};
/// The player stands in the shop, so the city needn't call him there any more.
struct ShopCloseTinyPrompt {};

/// What a shop asks for one piece, and the part of it that the player pays.
struct ShopPrice {
    double full = 0;
    bool diamonds = false;  // coins otherwise
    int percent = 100;

    /// How many tenths are paid. Percents that lie between two tenths count as the lower one.
    int tenths() const;
    /// What so many pieces cost together. It is rounded down once, so two pieces may cost more than twice the price of
    /// one.
    double of(int count = 1) const;
    /// The key of the money's picture.
    const char* sign() const { return diamonds ? "comm_gem" : "comm_gold"; }

    bool operator==(const ShopPrice&) const = default;
};

/// The goods of the mysterious shop and of the props store, and their purchase. The mysterious shop gets new goods at
/// fixed hours, or at once for diamonds.
///
/// Only one purchase or refresh is under way at a time. Further ones are ignored until the server has answered.
namespace ShopM {

void init();
void cleanup();

/// Asks for the goods of both shops, which counts as a visit. The events above tell when they are there.
void open();

// The mysterious shop

struct ShopGrid {
    int place = 0;  // in the shop, from 1
    int KindID = 0;
    int Num = 0;  // pieces that are sold together; 0 when they are sold
    ShopPrice price{};

    bool operator==(const ShopGrid&) const = default;
};
/// The goods of the last answer, without empty places.
const std::vector<ShopGrid>& getShopMysterData();
/// True once the shop has answered. Before that there is nothing to refresh.
bool canRefresh();
/// The hour at which the next goods come for free.
int getRefreshTime();
/// All hours at which that happens.
DayHours refreshHours();
/// What new goods cost now, in diamonds.
int getRefeshCoin();
void refresh();
void buyGrid(int place);

// The props store

enum StoreType : int { Weapons, Armour, Gems, Materials };
struct StoreGoods {
    int GoodID = 0;
    StoreType Type = Weapons;
    int Idx = 0;  // larger ones stand first
    int NeedLevel = 0;
    int CoinNum = 0, BuyNum = 0;  // how many are sold, and how many of them the player has bought
    bool IsRecommend = false;
    ShopPrice price{};

    int left() const { return CoinNum > BuyNum ? CoinNum - BuyNum : 0; }
    bool operator==(const StoreGoods&) const = default;
};
/// The goods of one shelf that the team's level allows, in their order.
std::vector<StoreGoods> screeningWithType(StoreType type);
void buyGoods(int id, int count);

// The city calls the player to the shop when new goods have come since his last visit.

bool getShopTip();
/// Remembers that the player is in the shop now.
void saveOpenTime();

}  // namespace ShopM
