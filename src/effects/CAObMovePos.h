#pragma once

#include "framework/Behavior.h"

#include <vector>

/// Lets white stars fly, each from a point of the node to another, where it vanishes.
class CAObMovePos : public Behavior {
public:
    struct Flight {
        Vec2 startPos, endPos;
    };

    CAObMovePos(std::vector<Flight> obPosList, double moveTime) : flights_(std::move(obPosList)), seconds_(moveTime) {}
    void onAwake() override;

private:
    std::vector<Flight> flights_;
    double seconds_;
};
