#pragma once

#include "engine/Touch.h"
#include "framework/Behavior.h"

/// Makes the layer it is added to modal: while that is on stage, it takes every touch before the screens do.
class ModelLayer : public Behavior {
public:
    /// One ahead of buttons, so that nothing under it reacts.
    explicit ModelLayer(int priority = -129) : priority_(priority) {}

    std::string getName() const override { return "ModelLayer"; }
    void onEnter() override { claimTouches(); }
    void onStart() override {
        if (!claiming_.running()) claimTouches();
    }
    void onExit() override { claiming_.end(); }

private:
    void claimTouches() {
        claiming_ = touches::listen(*this, {priority_, true, [](const Touch&) { return true; }, {}});
    }

    int priority_;
    Handle claiming_;
};
