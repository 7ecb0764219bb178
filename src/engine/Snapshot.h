#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

/// Draws a part of a node and of everything in it into a new picture, as sharp as the screen:
/// `sprite.setPicture(snapshot(hero, hero.contentBox()))`. The area counts in the node's own space. The picture is
/// empty when nothing can be drawn.
Picture snapshot(Node& node, const Rect& area, Color ground = {0, 0, 0, 0});
