#pragma once

#include "base/Clock.h"
#include "base/Value.h"

#include <vector>

/// The hours of each day at which something begins anew, out of a cell such as "12,18,21" or "21:00".
class DayHours {
public:
    explicit DayHours(const Value& cell);

    /// The moment of the calendar at which the latest of these hours began; 0 when there are none.
    double last(double moment = timing::calendar()) const;
    /// The hour that comes next, 0 to 23.
    int next() const;

private:
    bool has(int hour) const;

    std::vector<int> hours_;
};
