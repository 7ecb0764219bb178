#pragma once

#include "framework/Behavior.h"

/// Celebrates the beaten tower: the player's captain jumps for joy beside it, and fireworks rise.
class TowerTriumph : public Behavior {
public:
    void show(bool shown);

private:
    void launch();

    Handle launching_;
    int rockets_ = 0;
};
