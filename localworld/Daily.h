#pragma once

#include "localworld/Player.h"

namespace localworld {

/// Counts what a player may do only so often a day, such as buying stamina. It begins again at a fixed hour:
///
///     constexpr Daily kPurchases{"StaminaPurchases"};
///     if (kPurchases.count(player) >= vipRow(player)["BuyPhyNum"].integer()) return refusal(errcode::phy_buy_use_out);
///     kPurchases.add(player);
struct Daily {
    std::string_view name;
    int hour = 0;

    int count(const Player& player) const;
    void add(Player& player, int times = 1) const;
};

/// Counts what begins anew on the first day of each month.
struct Monthly {
    std::string_view name;

    int count(const Player& player) const;
    void add(Player& player, int times = 1) const;
};

/// The seconds until a moment of the calendar, as replies tell a wait; 0 when it has passed.
int secondsUntil(double moment);

}  // namespace localworld
