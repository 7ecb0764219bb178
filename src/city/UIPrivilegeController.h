#pragma once

#include "framework/Behavior.h"

/// Shows which bonuses help the player at the moment, and how long they last.
class UIPrivilegeController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIPrivilege", "res/asset/common/atlas/uiPrivilege/uiPrivilege.json", {.z = 499}};  // under the open chat
    void onEnter() override;

private:
    void refresh();
};
