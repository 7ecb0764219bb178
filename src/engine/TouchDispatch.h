#pragma once

#include "engine/Layers.h"

/// Finds who hears a finger, and keeps to it until the finger is lifted. The inner side of `touches`, for
/// layers and for the hand that plays in tests.
class TouchDispatch {
public:
    /// The layer is a touch group from now on until the handle is ended.
    static Handle open(TouchLayer& layer);
    /// The node that a finger put down there would reach; nothing when none takes it.
    static Node* under(Vec2 world);
    /// The node that has the finger's gesture.
    static Node* holder(int finger = 0);

    struct Gesture;

private:
    static Node* foremost(Node& node, const Affine& parentToWorld, Vec2 world, const Node& group);
    static bool takesTouches(const Node& node);
    static void tell(Node& node, const Touch& touch, bool tap);
};
