#pragma once

#include "engine/Panel.h"

#include <memory>

// A hero's head in a frame, over whose rim hats and hair stand out. The ground behind it tells his career.

/// Fills a frame of a layout. An id that no table knows leaves it empty.
void showPortrait(Panel& frame, int hero);
/// Makes a square frame for the hero who stands for a player.
std::unique_ptr<Node> createPortrait(int hero, float size);
