#pragma once

#include "framework/Behavior.h"

/// The row of buttons over the planet, with their red dots. The row closes up when there is no more reward for the
/// first payment.
class CityButtons : public Behavior {
public:
    void onAwake() override;
    void onEnter() override;

private:
    void layOut(int rechargeState);
    void refreshNtf();
    void mark(const char* button, bool shown);
};
