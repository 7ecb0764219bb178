#pragma once

#include "battle/Timing.h"

/// An ultimate that only one figure has, beat by beat. Its movement is called "ultimate" in the figure's file, its lights stand in
/// an effect called after the figure.
struct Ultimate {
    const char* figure;
    FeatureEntry shown;
    std::vector<FrameEventEntry> beats;
    std::vector<EffectEventEntry> lights{};
};

/// Gives the ultimate of a figure, or nothing when it has none of its own.
const Ultimate* ultimateOf(const std::string& figure);
