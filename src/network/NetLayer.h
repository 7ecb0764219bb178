#pragma once

#include "framework/Behavior.h"

/// The communication spinner, for waits that are no requests to the game server. It stays until it is taken away.
class NetLayer : public Behavior {
public:
    std::string getName() const override { return "NetLayer"; }
    void onAwake() override;
};
