#pragma once

#include "engine/Layers.h"

/// Tells who hears a finger: the inner side of `touches`, for the stage, layers and the hand of tests.
class TouchDispatch {
public:
    /// The layer is a touch group from now on until the handle is ended.
    static Handle open(TouchLayer& layer);
    /// The node that a finger put down there would reach; nothing when none takes it.
    static Node* under(Vec2 world);
    /// The node that has the finger's gesture now.
    static Node* holder(int finger = 0);

private:
    friend struct Gesture;
    static Node* foremost(Node& node, const Affine& toWorld, Vec2 world, const Node& group);
    static void tell(Node& node, const Touch& touch);
    static bool takesOver(Node& node, const Touch& touch) { return node.takesOver(touch); }
};
