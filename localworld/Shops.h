#pragma once

#include "base/Value.h"

namespace localworld {

/// The hours of the day at which a shop gets new goods for free, out of a cell such as "12,18,21" or "21:00".
class ShopHours {
public:
    explicit ShopHours(const Value& cell) : cell_(cell) {}
    /// The moment of the calendar at which the shop got its last goods.
    double last() const;
    /// The next hour, 0 to 23.
    int next() const;

private:
    bool has(int hour) const;
    const Value& cell_;
};

/// What so many pieces cost. Only whole tenths of the full price count, and the sum is rounded down.
int discounted(int price, int percent, int count = 1);

}  // namespace localworld
