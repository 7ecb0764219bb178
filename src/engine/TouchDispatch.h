#pragma once

#include "engine/Layers.h"

/// Finds the node that gets a touch, and keeps to it until the finger is lifted. It serves `touches`, layers, and the
/// hand that plays in tests.
class TouchDispatch {
public:
    /// Makes the layer a touch group until the handle ends. Fingers that are down where it covers something are
    /// cancelled.
    static Handle open(TouchLayer& layer);
    /// The node that a finger would touch at this point, or nothing.
    static Node* under(Vec2 world);
    /// True when a finger would touch a button there whose window has opened since the last tap, a moment ago.
    static bool isUnseen(Vec2 world);
    /// True when no node and no layer takes a touch at this point, so that only listeners hear it.
    static bool isFree(Vec2 world);
    /// True when something around the node, such as a list, cuts it off at this point.
    static bool isCutOff(const Node& node, Vec2 world);
    /// The node that has the gesture of this finger.
    static Node* holder(int finger = 0);

    struct Gesture;

private:
    static Node* foremost(Node& node, const Affine& parentToWorld, Vec2 world, const Node& group);
    static bool takesTouches(const Node& node);
    static void tell(Node& node, const Touch& touch, bool tap);
};
