#pragma once

#include "framework/Behavior.h"

/// Shows what the game's operators offer the player to make up for a fault, and claims the first offer.
class UICompenstateController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UICompenstate", "res/asset/common/atlas/Email/Compenstate.json", {.touch = true, .priority = -129}};
    void onEnter() override;

private:
    void refreshLv();
};
