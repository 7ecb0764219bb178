#pragma once

#include "framework/Behavior.h"
#include "menu/GameGuideM.h"

/// The scene that the player arrives in. It puts the main city together: the planet, the buttons over it, the menu and
/// the player's frame. Then it reopens the screen from which the player had left.
class MainHomeScene : public Behavior {
public:
    /// Adds the captain's figure to what the scene loads.
    static void prepare();

    void onAwake() override;
    void onEnter() override;
    void onStart() override;
    void onExit() override;

private:
    /// Starts the guides that are due, when the player has read what there was to read.
    void startGuides();
    GuideReport turnToBuilding() const;

    Handle covered_;
};
