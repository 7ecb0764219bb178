#pragma once

#include "framework/Behavior.h"

/// The page of the seven-day sign-in: seven steps, each with a day's reward, lead up to the great prize.
class actSignController : public Behavior {
public:
    void onEnter() override;

private:
    void build();
    void showDay(int day);
    void sign(int day);
    void onSigned();
    void showPrize();
    /// Tells below the stage what the player can win.
    void say(const std::string& prize);

    int tapped_ = 0;  // the day whose reward was asked for
};
