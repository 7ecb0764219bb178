#pragma once

/// What the server says of the Soul Tree.
namespace YGodM {

void init();
void cleanup();

}  // namespace YGodM
