#pragma once

#include "framework/Behavior.h"

/// The scene that the player arrives in. It puts the main city together: the planet, the buttons over it, the menu and
/// the player's frame. Then it reopens the screen from which the player had left.
class MainHomeScene : public Behavior {
public:
    /// Adds the captain's figure to what the scene loads.
    static void prepare();

    void onAwake() override;
    void onStart() override;
    void onExit() override;
};
