#pragma once

#include "framework/Behavior.h"

/// Where all lies that a guide shows: over every screen, and touched before it, but behind the waiting layer and the
/// dialogs.
namespace guideLayer {

inline constexpr int kZ = Opening::kOverWindows, kPriority = -180;

}  // namespace guideLayer
