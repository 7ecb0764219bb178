#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"

#include <functional>
#include <vector>

/// Tells the player what a draw has brought that the altar couldn't show. The function is called when he has read it.
class UIDrawPrizes : public Behavior {
public:
    /// The screen can open at any moment. One that opens after it lies behind it, and mustn't hear touches before it.
    static constexpr UIScreen kScreen{
        "UIDrawPrizes", "res/asset/common/atlas/uiDrawHero/drawPrizes.json", {.touch = true, .priority = -1, .z = 600}};

    UIDrawPrizes(std::vector<RewardEntry> prizes, std::function<void()> seen)
        : prizes_(std::move(prizes)), seen_(std::move(seen)) {}
    void onEnter() override;

private:
    const std::vector<RewardEntry> prizes_;
    const std::function<void()> seen_;
};
