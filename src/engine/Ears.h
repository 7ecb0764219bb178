#pragma once

#include "engine/Node.h"

/// Who listens to touches on a node.
struct Node::Ears {
    Listeners<const Touch&> touched;
    Listeners<> tapped;
};
