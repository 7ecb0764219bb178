#pragma once

#include "engine/Node.h"

#include <optional>

/// The red dot that tells the player where something waits. A node has one at most.
namespace MarkM {

/// Puts the dot on a node, by its own points. Without a place it lies to the upper right of the middle. A node that has
/// the dot keeps it as it is.
void addExclamation(Node& object, std::optional<Vec2> pos = {}, float scale = 1);
void clearExclamation(Node& object);
/// True when the node has the dot, and the dot isn't hidden.
bool hasShowExclamation(const Node& object);
/// Shows or hides the dot of a node that has one.
void changeExclamationStation(Node& object, bool shown);

}  // namespace MarkM
