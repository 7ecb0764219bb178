#pragma once

#include "engine/Label.h"
#include "engine/Progress.h"
#include "framework/Behavior.h"

#include <functional>
#include <optional>
#include <vector>

/// Fills a bar of experience, level by level, and counts its text along. The bar holds the text as "NumValue".
class CAProgressUp : public Behavior {
public:
    enum class Event {
        Start,
        Loading,  // the bar has grown a little
        upLevel,  // it was full, and begins anew
        End,
    };
    /// The part of the gain that belongs to one level.
    struct Level {
        double startValue = 0;  // the experience from which the bar rises
        double allValue = 0;    // the experience with which it is full
        double endValue = 0;    // the experience at which it stops, in the last level
        int endLv = 0;          // the level after the gain, in the last level
    };
    struct Param {
        Progress& object;
        std::vector<Level> posList = {};
        std::optional<double> upExp = {};  // the whole gain
        double skip = 1;                   // slows the flash at the end; with 0 everything is over at once
        std::function<void(Event)> func = {};
    };

    explicit CAProgressUp(const Param& param);
    void onAwake() override;
    void onExit() override;
    /// Brings the bar to its end with the next frames.
    void stopProgress() { skip_ = 0; }

private:
    void tick();
    void show();
    void flash();
    void finish();
    void tell(Event event) const {
        if (func_) func_(event);
    }
    bool inLastLevel() const { return now_ + 1 == levels_.size(); }

    Ref<Progress> bar_, before_;  // `before_` shows over the bar what was there before the gain
    std::vector<Level> levels_;
    std::size_t now_ = 0;
    double step_, skip_;
    std::function<void(Event)> func_;
    Handle ticking_;
};
