#pragma once

#include "framework/Behavior.h"

/// Shows the server's notice that `SysNoticeM` keeps: its title, its text, and the rewards attached to it. Nothing in
/// the game opens it today.
class UINoticeControl : public Behavior {
public:
    static constexpr UIScreen kScreen{"UINotice", "res/asset/common/json/SysNotice.json", {.touch = true}};
    void onEnter() override;
};
