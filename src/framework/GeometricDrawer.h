#pragma once

#include "framework/Behavior.h"

/// Shows the box of its node in green and the anchor as a red dot, while a screen is being laid out.
class GeometricDrawer : public Behavior {
public:
    void onEnter() override { ShowAssistGeometric(root()); }

    static void ShowAssistGeometric(Node& node);
};
