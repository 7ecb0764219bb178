#pragma once

#include "engine/Node.h"

#include <memory>

/// Shows the head of the hero who stands for a player, in a square frame. Hats and hair stand out over its rim.
std::unique_ptr<Node> createPortrait(int hero, float size);
