#pragma once

#include "framework/Behavior.h"

/// Draws the box of its node in green, and the anchor as a red dot. It helps to lay out a screen.
class GeometricDrawer : public Behavior {
public:
    void onEnter() override { ShowAssistGeometric(root()); }

    static void ShowAssistGeometric(Node& node);
};
