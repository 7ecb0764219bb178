#pragma once

#include "framework/Behavior.h"

/// The communication spinner, for waits that are no requests to the game server. It stays until it is taken away.
class NetLayer : public Behavior {
public:
    void onAwake() override;
};
