#pragma once

#include "framework/Behavior.h"

/// The scene that the player arrives in: the planet with its buildings, what the player owns, and the way out.
class MainHomeScene : public Behavior {
public:
    /// Adds the captain's figure to what the scene loads.
    static void prepare();

    void onAwake() override;
    void onStart() override;
    void onExit() override;

private:
    void showPlayer();
    void showNextPoint();
};
