#pragma once

#include "framework/Behavior.h"

/// The scene in which the player logs in. Each panel is a component of its own on the scene's only layer.
class LoginScene : public Behavior {
public:
    void onAwake() override;
};
