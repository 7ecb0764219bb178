#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <vector>

/// Turns cards over, all at once. `func` gets each card in the middle of its turn, when only its edge can be seen: the
/// moment to change its face.
class CAObFlip : public Behavior {
public:
    struct Param {
        std::vector<Node*> obList = {};
        double scaleXTime = 0.5;  // seconds of the whole turn
        std::function<void(Node&)> func = {};
    };

    explicit CAObFlip(Param param) : param_(std::move(param)) {}
    void onAwake() override;

private:
    Param param_;
};

/// Squeezes things and widens them again, without another face.
class CAODiscoloration : public CAObFlip {
public:
    CAODiscoloration(std::vector<Node*> obList, double scaleXTime) : CAObFlip({std::move(obList), scaleXTime}) {}
};
