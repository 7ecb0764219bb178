#pragma once

#include "smithy/DMSmithy.h"

/// What the smithy tells the guide about gems.
namespace SmithyM {

void init();

/// Where the guide about gems shows how one is set. The smithy chooses the place.
const std::optional<GemPlace>& gemPlace();
void setGemPlace(std::optional<GemPlace> place);

}  // namespace SmithyM
