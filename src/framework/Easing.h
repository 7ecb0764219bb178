#pragma once

#include "engine/Action.h"

#include <string_view>

/// Gives a motion the curve that data names: "BACKOUT", "SINEINOUT", ...; capitals don't matter, and a name that no
/// curve has leaves it as it is. The parameter is the period of elastic curves and the rate of "IN", "OUT", "INOUT".
Action newEasing(const Action& motion, std::string_view name, float parameter = 0);
