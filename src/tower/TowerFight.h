#pragma once

#include "framework/Behavior.h"

/// The two teams that are about to fight for a floor, side by side, under the floor's carved head.
class TowerFight : public Behavior {
public:
    void onEnter() override;
    void show();
    /// The server has told anew how the tower stands. The boards go when their floor isn't the one to fight for any
    /// more.
    void renew();

private:
    void hide();
    void swingIn();
    void loadFight();
    void climbTower();

    Ref<Node> uiMainMenu_;
    Handle swinging_;
    int floor_ = 0;  // that the boards were opened for
};
