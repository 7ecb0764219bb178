#pragma once

#include "engine/Skeleton.h"

#include <memory>

/// Makes the circle of light that opens behind a hero. It begins when it comes on stage, shows the colour of one
/// quality, 1 to 5, and then that of the next. "magiccircle" is round, "magicdoor" a star out of which a hero steps.
std::unique_ptr<Skeleton> newMagicCircle(std::string_view name, int gradeBefore, int gradeAfter);
