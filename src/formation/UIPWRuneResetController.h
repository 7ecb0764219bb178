#pragma once

#include "catalogue/RuneM.h"
#include "framework/Behavior.h"

/// Asks whether to pay for taking all talent points out of a tree.
class UIPWRuneResetController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIPWRuneReset", "res/asset/common/json/uiPWRuneReset.json", {.touch = true, .priority = -129, .z = 1000}};
    explicit UIPWRuneResetController(RuneSeries series = RuneSeries::Fire, int points = 0)
        : series_(series), points_(points) {}
    void onEnter() override;

private:
    int calculateCost() const;

    const RuneSeries series_;
    const int points_;
};
