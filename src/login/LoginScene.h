#pragma once

#include "framework/Behavior.h"

/// The first scene, and the one that every log-out leads to. Its panels stand side by side on one layer.
class LoginScene : public Behavior {
public:
    void onAwake() override;
};
