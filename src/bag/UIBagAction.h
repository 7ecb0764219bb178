#pragma once

#include "framework/Behavior.h"
#include "uikit/UICommModule.h"

/// Opens a box before the player's eyes: it rocks, stops, lifts its lid, and what it held flies out piece by piece.
/// Then a tap closes the screen.
class UIBagAction : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIBagAction", "res/asset/common/atlas/bag/uiBagAction.json", {.touch = true}};

    void onEnter() override;

private:
    void rock();
    void lift();
    void flyOut();
    void fly(const RewardEntry& reward, std::size_t index, std::size_t many);
    void hop(float height);

    Handle untouchable_;
};
