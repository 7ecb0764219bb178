#pragma once

#include "engine/Layers.h"
#include "framework/Behavior.h"

/// Makes the layer it is added to modal: while that is on stage, it takes every touch before the screens do.
class ModelLayer : public Behavior {
public:
    void onEnter() override { root().add<TouchLayer>(kPriority, true); }

private:
    static constexpr int kPriority = -129;  // one ahead of buttons, so that nothing under it reacts
};
