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

int thisMonth() {
    const timing::Date date = timing::date();
    return date.year * 100 + date.month;
}

/// How much was counted in a period, if that still runs. A clock that was set back doesn't begin it again.
int countIn(const Player& player, const char* kind, std::string_view name, int period) {
    const Value& counted = player[kind][name];
    return counted["day"].integer() >= period ? counted["count"].integer() : 0;
}
void addTo(Player& player, const char* kind, std::string_view name, int period, int times) {
    const int count = countIn(player, kind, name, period) + times, last = player[kind][name]["day"].integer();
    player.set(kind, Value(player[kind]).set(name, {{"day", std::max(period, last)}, {"count", count}}));
}

}  // namespace

int Daily::count(const Player& player) const {
    return countIn(player, "Daily", name, dayFrom(hour));
}

void Daily::add(Player& player, int times) const {
    addTo(player, "Daily", name, dayFrom(hour), times);
}

int Monthly::count(const Player& player) const {
    return countIn(player, "Monthly", name, thisMonth());
}

void Monthly::add(Player& player, int times) const {
    addTo(player, "Monthly", name, thisMonth(), times);
}

int secondsUntil(double moment) {
    constexpr double kBlur = 0.001;  // numbers as large as the calendar's aren't exact
    return std::max(0, static_cast<int>(std::ceil(moment - timing::calendar() - kBlur)));
}

}  // namespace localworld
