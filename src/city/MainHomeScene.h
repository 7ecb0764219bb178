#pragma once

#include "framework/Behavior.h"

/// Where the player arrives: his captain on a meadow, what he owns, and the way out.
class MainHomeScene : public Behavior {
public:
    /// The captain's figure is loaded with the scene.
    static void prepare();

    void onAwake() override;
    void onEnter() override;
    void onExit() override;

private:
    void showPlayer();
    void showCaptain();
    void showNextPoint();
};
