#pragma once

#include "framework/Behavior.h"

// The panels of the invitation page. Only one is open at a time, and it takes the bar along the upper edge away.

class InvitationPanel : public Behavior {
public:
    static bool isAnyOpen();
    /// Called when the activity centre closes. A page that is only built anew leaves its panel open.
    static void closeAll();
    void onEnter() override;
    void onExit() override;

protected:
    virtual void fill() = 0;
};

/// Shows the player's own code, and copies it.
class actFriendCode : public InvitationPanel {
public:
    static constexpr UIScreen kScreen{"UIActCopy",
                                      "res/asset/common/atlas/uiActivitySystem/uiActCopy.json",
                                      {.touch = true, .priority = -1, .z = 999}};

private:
    void fill() override;
};

/// Takes the code of the player who has invited this one.
class actInCode : public InvitationPanel {
public:
    static constexpr UIScreen kScreen{"UIActInCode",
                                      "res/asset/common/atlas/uiActivitySystem/uiActInCode.json",
                                      {.touch = true, .priority = -1, .z = 999}};

private:
    void fill() override;
    void checkInCode();
};

/// Lists whom the player has invited.
class actInvited : public InvitationPanel {
public:
    static constexpr UIScreen kScreen{"actInvited",
                                      "res/asset/common/atlas/uiActivitySystem/uiActInvited.json",
                                      {.touch = true, .priority = -1, .z = 999}};

private:
    void fill() override;
};
