#pragma once

#include "framework/Behavior.h"

/// The summary of an old arena fight that the player has watched: both teams as the fight has left them.
class UIArenaPlaybackController : public Behavior {
public:
    static constexpr const char* kLayout = "res/asset/common/json/uiArenaPlayback.json";
    void onAwake() override;

private:
    void initPanel();
};
