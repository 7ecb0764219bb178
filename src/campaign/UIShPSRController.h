#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"

/// What a chapter's chest holds, and how many stars it takes. Here the player claims it.
class UIShPSRController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "uiShPSRController", "res/asset/journeyScene/json/uiPopStarReward.json", {.touch = true}};
    /// Chests count from 1: wooden, silver, gold.
    UIShPSRController(int chapter, int chest) : chapter_(chapter), chest_(chest) {}
    void onAwake() override;

private:
    void showState();
    void showContent(const std::vector<RewardEntry>& content);

    const int chapter_, chest_;
};
