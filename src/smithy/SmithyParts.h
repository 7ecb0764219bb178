#pragma once

#include "engine/Skeleton.h"
#include "framework/Behavior.h"

// What several panels of the smithy use.
namespace smithy {

/// Calls the function as soon as a finger touches the node. The click sounds when the finger leaves it.
void onPress(Behavior& screen, Node& node, std::function<void()> function);

/// The light in which a gem shines, by the attribute that it raises. Gem powder shines white.
Color lightOf(int gemId);

/// The chosen hero as he stands on his pedestal, or nothing before one is chosen.
Skeleton* standingHero(const Node& screen);

/// The middle of a place, as a point of the stage's own space.
Vec2 middleOf(const Node& place, const Node& stage);
/// Puts a node for lights there, as a child of the stage.
Node& lightOver(Node& stage, const Node& place, int z = 0);
/// The scale at which the lights for slots fit a place.
float slotScale(const Node& place);

}  // namespace smithy
