#pragma once

#include "engine/Node.h"

/// The listeners of onTouch and onTap. Most nodes have none, so they lie apart.
struct Node::Ears {
    Listeners<Touch> touches;
    Listeners<> taps;
};
