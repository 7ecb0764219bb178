#pragma once

#include "framework/Behavior.h"

/// Brings a picture in layers to life: clouds drift, a balloon and a flyer bob. What it lacks of these stays away.
class DriftingPicture : public Behavior {
public:
    void onAwake() override;
    void onUpdate(double seconds) override;

private:
    double passed_ = 0;
};
