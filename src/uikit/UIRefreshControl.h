#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <string>

/// Asks whether to go on and pay for a refresh:
/// `SceneM::open<UIRefreshControl>(getTips("refreshnowneed") + "20", RewardEntry::Diamonds, [this] { refresh(); })`.
class UIRefreshControl : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIRefresh", "res/asset/common/atlas/PopupWindow/refreshwin_1.json", {.priority = -129, .z = 1001}};

    /// Takes the cost in words, and the kind of its money.
    UIRefreshControl(std::string strInfo, int nType, std::function<void()> func)
        : strInfo_(std::move(strInfo)), nType_(nType), func_(std::move(func)) {}
    void onEnter() override;

private:
    std::string strInfo_;
    int nType_;
    std::function<void()> func_;
};
