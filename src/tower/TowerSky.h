#pragma once

#include "framework/Behavior.h"

/// What lies round the tower: a sky that grows darker with the height, clouds, and whatever the wind carries past.
class TowerSky : public Behavior {
public:
    void onEnter() override;
    void onUpdate(double seconds) override;
};
