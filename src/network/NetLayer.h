#pragma once

#include "framework/Behavior.h"

/// Shows the waiting box while the game waits for something else than a reply of the game server, such as the user
/// centre. `SceneM::createNetLayer` opens it, and it stays until `SceneM::destroyNetLayer`.
class NetLayer : public Behavior {
public:
    void onAwake() override;
};
