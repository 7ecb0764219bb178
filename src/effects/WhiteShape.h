#pragma once

#include "engine/Node.h"

#include <string>

/// Adds a white light in the shape of a picture, over everything else on the node.
Node& addWhiteShape(Node& node, const std::string& picture, Vec2 pos, float size = 1);
