#pragma once

#include "smithy/DMSmithy.h"

/// Hears what the smithy's panels have asked for when the player has left the smithy before the answer came. What he
/// paid is taken over, and nothing waits any longer.
namespace SmithyM {

void init();
void cleanup();

/// Where the guide about gems shows how one is set. The smithy chooses the place.
const std::optional<GemPlace>& gemPlace();
void setGemPlace(std::optional<GemPlace> place);

}  // namespace SmithyM
