#pragma once

/// For developers: frames and draw calls on screen, the memory in the log, as the configuration says.
namespace Statistics {

void show();

}  // namespace Statistics
