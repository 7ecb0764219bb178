#pragma once

#include "framework/Behavior.h"

/// The player's frame: the captain's head, name, level, power and experience, and what the player owns.
class UIRoleFrameController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIRoleFrame", "res/asset/common/json/RoleFrame.json"};
    void onEnter() override;

private:
    void updateInfo();
    void showExperience();
    void showStamina();
    void showHead();
};
