#pragma once

#include "engine/Panel.h"

/// Shows a hero's head in a frame, over which hats and hair stand out. The ground behind it tells his career. An id
/// that no table knows leaves it empty.
void showPortrait(Panel& frame, int hero);
