#pragma once

#include "base/Clock.h"

#include <algorithm>
#include <cmath>

/// Counts down from what the server has told. A manager keeps one and replaces it with each reply; a screen only shows
/// what is left. Without seconds it is over.
class Countdown {
public:
    Countdown() = default;
    explicit Countdown(double seconds) : end_(timing::now() + std::min(seconds, kLongest)) {}

    /// The seconds that are left, 0 when it is over.
    double seconds() const { return std::max(end_ - timing::now(), 0.0); }
    /// The same in whole seconds, as a clock shows them: 0 only when it is over.
    int left() const {
        constexpr double kRounding = 1e-6;  // moments are sums of many frames
        return static_cast<int>(std::ceil(seconds() - kRounding));
    }
    bool running() const { return left() > 0; }

private:
    static constexpr double kLongest = 1e9;  // 31 years

    double end_ = 0;
};
