#pragma once

#include "heroes/UIRoleController.h"

/// Raises the chosen hero to the next quality step, once he wears six pieces that can't be strengthened further.
class HeroAdvance : public Behavior {
public:
    explicit HeroAdvance(UIRoleController& screen) : screen_(screen) {}
    void onEnter() override;

    /// Closes the window that tells what an advance needs. Gives false when it wasn't open.
    bool closeConditions();

private:
    void onClickAdvanceHandle();
    void insist();
    void send();
    void onAdvResult(const Reply& reply);

    UIRoleController& screen_;
};
