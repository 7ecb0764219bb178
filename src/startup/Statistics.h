#pragma once

/// Shows frames and draw calls on screen, and writes the memory in use to the log, if the configuration wants it.
namespace Statistics {

void show();

}  // namespace Statistics
