#pragma once

#include "engine/Node.h"

#include <optional>
#include <string>

/// The marks that tell the player where something waits.
namespace MarkM {

// The red dot, of which a node has one at most

/// Puts the dot on a node, by its own points. Without a place it lies to the upper right of the middle. A node that has
/// the dot keeps it as it is.
void addExclamation(Node& object, std::optional<Vec2> pos = {}, float scale = 1);
void clearExclamation(Node& object);
/// True when the node has the dot, and the dot isn't hidden.
bool hasShowExclamation(const Node& object);
/// Shows or hides the dot of a node that has one.
void changeExclamationStation(Node& object, bool shown);

/// Lets a building say something in a bubble beside it.
Node& createPrompt(Node& object, const std::string& text, int tag);
/// Lets a light turn behind a node.
void addFloor(Node& object, float scale = 1);
void clearFloor(Node& object);
/// Lets sparks run round a node.
void addEffects(Node& object, float scale = 1);
void clearEffects(Node& object);

/// Remembers a number over the end of the program.
void saveMark(const std::string& name, int value);
int obtainMark(const std::string& name);

}  // namespace MarkM
