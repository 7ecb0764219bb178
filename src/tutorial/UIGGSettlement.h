#pragma once

#include "framework/Behavior.h"

/// Says over the scene that the guide has ended. A touch closes it.
class UIGGSettlement : public Behavior {
public:
    void onAwake() override;
    void onExit() override;

private:
    Ref<Node> layer_;
};
