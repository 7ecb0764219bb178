#pragma once

#include "framework/Behavior.h"

/// A scene of its own for the player's social circle, with the world's chat over it. Nothing in the game opens it
/// today.
class SocialityScene : public Behavior {
public:
    void onAwake() override;
};
