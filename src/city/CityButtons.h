#pragma once

#include "framework/Behavior.h"

/// The row of buttons over the planet, with their red dots. The row closes up when there is no more reward for the
/// first payment, and when the player has claimed what the game's operators offered him.
class CityButtons : public Behavior {
public:
    void onAwake() override;
    void onEnter() override;

private:
    /// The touch ends on the button that it opens, wherever it began.
    void follow(const Touch& touch);
    void layOut();
    void refreshNtf();
    void mark(const char* button, bool shown);

    int recharge_ = 0;  // how far the reward for the first payment is
};
