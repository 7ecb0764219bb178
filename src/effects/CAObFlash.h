#pragma once

#include "framework/Behavior.h"

#include <string>

/// Flashes white once, in the shape of a picture. Several can run on one node, each added under a name of its own.
class CAObFlash : public Behavior {
public:
    struct Param {
        Vec2 pos = {};
        double unitNextTime = 0.1;  // seconds of each of the six steps
        float size = 1;
        std::string strIcon = "comm_heroBack";  // the key of the picture
    };

    explicit CAObFlash(Param param) : param_(std::move(param)) {}
    void onAwake() override;
    void onExit() override;

private:
    Param param_;
    Ref<Node> flash_;
};
