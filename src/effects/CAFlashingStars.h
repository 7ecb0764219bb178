#pragma once

#include "framework/Behavior.h"

#include <vector>

/// Lights up the stars of a stronghold that were just won, one after another from the left.
class CAFlashingStars : public Behavior {
public:
    struct Param {
        std::vector<Node*> obList;  // the pictures of all stars
        int starIdx = 1;            // the first new one, counted from 1
        Node& parent;               // carries the light
        double unitNextTime = 0.5;  // seconds from one star to the next
    };

    explicit CAFlashingStars(const Param& param);
    void onAwake() override;
    void onExit() override;

private:
    void lightUp(std::size_t star);

    std::vector<Ref<Node>> stars_;
    std::size_t first_;
    Ref<Node> parent_;
    double seconds_;
    std::vector<Ref<Node>> lights_;
};
