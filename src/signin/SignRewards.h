#pragma once

#include "framework/Behavior.h"

/// Shows what a day of the calendar gives: beside it while a finger rests on it, and in a panel after it was signed.
class SignRewards : public Behavior {
public:
    /// Shows what comes besides the main reward. `at` is the lower left corner of the day on the screen.
    void loadRewardTip(int day, Vec2 at);
    void hideTip();
    /// Shows what the player got for a day, until he closes the panel.
    void ShowSignReward(int day);

private:
    void showOrdinary(int day);
    void showDouble(int day);
};
