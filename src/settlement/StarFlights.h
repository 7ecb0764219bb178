#pragma once

#include "effects/CAObMovePos.h"

#include <vector>

/// Says from which heroes the stars of a victory fly to their places: the heroes who still stand send them, the last
/// hero the last star. `standing` are the places of those heroes in their order, and `first` that of the first hero at
/// all, who sends what is missing when there are fewer heroes than stars.
std::vector<CAObMovePos::Flight> starCalculate(const std::vector<Vec2>& standing, Vec2 first, int stars);
