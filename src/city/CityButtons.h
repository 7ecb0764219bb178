#pragma once

#include "framework/Behavior.h"

/// The row of buttons over the planet, with their red dots. The row closes up when there is no more reward for the
/// first payment.
class CityButtons : public Behavior {
public:
    void onAwake() override;
    void onEnter() override;

private:
    /// The touch ends on the button that it opens, wherever it began.
    void follow(const Touch& touch);
    void layOut(int rechargeState);
    void refreshNtf();
    void mark(const char* button, bool shown);
};
