#pragma once

#include "engine/Node.h"

/// The listeners for touches on a node.
struct Node::Ears {
    Listeners<const Touch&> touched;
    Listeners<> tapped;
};
