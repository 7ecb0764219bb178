#pragma once

#include "framework/Behavior.h"

/// The page of the month card: the gift that comes with each card, and the diamonds of each day on which one runs.
class actMonthCardController : public Behavior {
public:
    void onEnter() override;

private:
    void onBought();
    void onClaimed(int itemId);
    void show();
    void showChange();
    void showClaim(const char* widget, int status);
};
