#pragma once

#include "battle/Timing.h"

#include <set>

/// The greatest moment of a hero, as his file in art/ultimates tells it.
struct Ultimate {
    std::string movement;  // his own, in the place of one that others may have under that name
    int still = 0;         // the frame at which a picture shows best what is only his
    FeatureEntry shown{};
    std::vector<FrameEventEntry> beats{};
    std::vector<EffectEventEntry> lights{};

    /// What has to be loaded before it can be shown without a pause.
    std::set<std::string> effects() const;
    std::set<std::string> sounds() const;
};

/// Gives the ultimate of a figure, or nothing when it has none of its own.
const Ultimate* ultimateOf(const std::string& figure);

/// The name of the file with all movements that a figure needs in a fight.
std::string fightingFigure(const std::string& figure);
/// The figure that a file shows, whether it holds his ultimate or not.
std::string figureOfFile(const std::string& file);
