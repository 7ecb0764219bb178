#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

/// Draws what of a node, and of all in it, lies in the area of its own space into a new picture, as sharp as the
/// screen: `sprite.setPicture(snapshot(hero, hero.contentBox()))`. When nothing can be drawn, the picture is empty.
Picture snapshot(Node& node, const Rect& area, Color ground = {0, 0, 0, 0});
