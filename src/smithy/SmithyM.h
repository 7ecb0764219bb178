#pragma once

/// Hears what the smithy's panels have asked for when the player has left the smithy before the answer came. What he
/// paid is taken over, and nothing waits any longer.
namespace SmithyM {

void init();
void cleanup();

}  // namespace SmithyM
