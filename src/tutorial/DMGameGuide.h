#pragma once

#include "tutorial/Guide.h"
#include "tutorial/StateParam.h"

/// Knows where on the screens the guides point.
namespace DMGameGuide {

/// Gives the place at which the guide's hint of that number points; an empty record when it points at nothing.
StateParam selectStepsProcessing(const Guide& guide, int idx);
/// Says whether a window of the guide's feature is open.
bool isInside(const Guide& guide);

}  // namespace DMGameGuide
