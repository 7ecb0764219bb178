#include "localworld/Shops.h"

#include "base/Clock.h"
#include "db/Cells.h"

#include <cmath>
#include <cstdlib>

namespace localworld {

namespace {

constexpr int kHour = 3600;

}  // namespace

bool ShopHours::has(int hour) const {
    const ListCell hours(cell_);
    return std::any_of(hours.begin(), hours.end(),
                       [hour](const Value& each) { return std::atoi(each.text().c_str()) == hour; });
}

double ShopHours::last() const {
    const timing::Date now = timing::date();
    double began = std::floor(timing::calendar()) - now.minute * 60 - now.second;
    for (int back = 0; back < 24 && !has(timing::date(began).hour); ++back) began -= kHour;
    return began;
}

int ShopHours::next() const {
    for (int ahead = 1; ahead <= 24; ++ahead)
        if (const int hour = timing::date(timing::calendar() + ahead * kHour).hour; has(hour)) return hour;
    return 0;
}

int discounted(int price, int percent, int count) {
    return static_cast<int>(static_cast<long long>(price) * count * (percent / 10) / 10);
}

}  // namespace localworld
