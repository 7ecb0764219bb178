#pragma once

#include "battle/Timing.h"
#include "engine/Skeleton.h"

/// Lets a figure tell of the moments that fights wait for.
void addFrameEvents(Skeleton& figure, const std::string& role);

// Light plays once and removes itself.

/// Shows light that a figure sets free. Light on its foes appears at `foes`, a point beside the figure.
void showLight(const Node& figure, const EffectEventEntry& light, Vec2 foes);
/// Shows what a blow looks like on the figure that it strikes.
void showImpact(const Node& figure, const Impact& impact);
