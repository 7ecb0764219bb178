#pragma once

#include "framework/Behavior.h"

class SignDays;
class SignRewards;

/// The calendar of this month's sign-ins: how many days are signed, and each day with its reward.
class UISignController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UISign", "res/asset/common/atlas/sign/Sign_1.json", {.priority = -129, .z = 1001}};
    void onEnter() override;

private:
    void showRules();
    void showHeader();
    void showMonth();
    void onSigned();

    SignDays* days_ = nullptr;
    SignRewards* rewards_ = nullptr;
};
