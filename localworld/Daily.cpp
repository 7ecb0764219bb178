#include "localworld/Daily.h"

#include "base/Clock.h"

#include <algorithm>
#include <cmath>

namespace localworld {

namespace {

/// A number that changes when the clock strikes that hour.
int dayFrom(int hour) {
    const timing::Date date = timing::date(timing::calendar() - hour * 3600.0);
    return (date.year * 100 + date.month) * 100 + date.day;
}

}  // namespace

int Daily::count(const Player& player) const {
    const Value& counted = player["Daily"][name];
    return counted["day"].integer() == dayFrom(hour) ? counted["count"].integer() : 0;
}

void Daily::add(Player& player, int times) const {
    Value all = player["Daily"];
    player.set("Daily", all.set(name, {{"day", dayFrom(hour)}, {"count", count(player) + times}}));
}

int secondsUntil(double moment) {
    constexpr double kBlur = 0.001;  // numbers as large as the calendar's aren't exact
    return std::max(0, static_cast<int>(std::ceil(moment - timing::calendar() - kBlur)));
}

}  // namespace localworld
