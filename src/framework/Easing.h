#pragma once

#include "engine/Action.h"

#include <string_view>

/// Gives a motion a curve by its name, such as "BACKOUT" or "sineInOut". A name that no curve has leaves the motion as
/// it is. The parameter is the period of elastic curves, and the rate of "IN", "OUT" and "INOUT".
Action newEasing(const Action& motion, std::string_view name, float parameter = 0);
