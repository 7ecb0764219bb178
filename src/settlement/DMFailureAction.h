#pragma once

#include "effects/CAFadeScale.h"
#include "settlement/RewardCards.h"

/// Reveals a defeat: its title, the ways to grow stronger, and the cards of what was won all the same.
class DMFailureAction : public Behavior {
public:
    explicit DMFailureAction(RewardCards& cards) : cards_(cards) {}
    void onEnter() override;

private:
    void showTitle();
    void showPlate();
    void showCaption();
    void showCards();
    void end();
    void popIn(const char* name, std::vector<CAFadeScale::Unit> things, float from);

    RewardCards& cards_;
};
