#pragma once

#include "tutorial/Guide.h"
#include "tutorial/StateParam.h"

/// Knows where on the screens the guides point.
namespace DMGameGuide {

/// Gives what belongs to the guide's hint of that number; an empty record when the hint needs nothing.
StateParam selectStepsProcessing(const Guide& guide, int idx);
/// Says whether a window of the guide's feature is open.
bool isInside(const Guide& guide);

}  // namespace DMGameGuide
