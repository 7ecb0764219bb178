#pragma once

#include "framework/Behavior.h"

/// The chosen hero's power, his way to the next level and to the next star, and the lights that call for growth.
class HeroValues : public Behavior {
public:
    void onEnter() override;

private:
    void showPower(int rollNum);
    void showLevel();
    void showSouls();
    void showNextStep();
    void flash(const char* light, bool shines);
};
