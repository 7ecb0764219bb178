#pragma once

#include "engine/Layers.h"
#include "framework/Behavior.h"

/// Makes its layer modal: while the layer is on stage, no screen under it hears a touch.
class ModelLayer : public Behavior {
public:
    void onEnter() override { root().add<TouchLayer>(kPriority, true); }

private:
    static constexpr int kPriority = -129;  // lower than that of any screen it covers
};
