#include "db/DayHours.h"

#include "db/Cells.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr int kHour = 3600;

}  // namespace

DayHours::DayHours(const Value& cell) {
    for (const Value& hour : ListCell(cell)) hours_.push_back(std::atoi(hour.text().c_str()));
}

bool DayHours::has(int hour) const {
    return std::ranges::find(hours_, hour) != hours_.end();
}

double DayHours::last(double moment) const {
    if (hours_.empty()) return 0;
    const timing::Date date = timing::date(moment);
    double began = std::floor(moment) - date.minute * 60 - date.second;
    for (int back = 0; back < 24 && !has(timing::date(began).hour); ++back) began -= kHour;
    return began;
}

int DayHours::next() const {
    for (int ahead = 1; ahead <= 24; ++ahead)
        if (const int hour = timing::date(timing::calendar() + ahead * kHour).hour; has(hour)) return hour;
    return 0;
}
