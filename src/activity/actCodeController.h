#pragma once

#include "framework/Behavior.h"

/// The page on which the player trades a gift code for what the code gives.
class actCodeController : public Behavior {
public:
    void onEnter() override;

private:
    void redeem();
    void showRewards(const Reply& reply);
};
