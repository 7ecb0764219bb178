#pragma once

#include "framework/Behavior.h"

/// The screen of a lost fight. It shows ways to grow stronger, which lead straight to the screens that help, and what
/// the fight has given all the same.
class UIFailureController : public Behavior {
public:
    static constexpr const char* kLayout = "res/asset/common/json/uiFailure.json";
    void onAwake() override;

private:
    void wireButtons();
    void showWays();
    void showFallen();
};
