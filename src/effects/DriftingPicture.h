#pragma once

#include "framework/Behavior.h"

/// Brings a picture that is made of layers to life: its clouds drift, its balloon and its flyer bob. The picture may
/// lack some of them.
class DriftingPicture : public Behavior {
public:
    void onAwake() override;
    void onUpdate(double seconds) override;

private:
    double passed_ = 0;
};
