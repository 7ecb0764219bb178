#pragma once

#include "framework/Behavior.h"

/// Shows what the game masters announce: the text, who says it, and since when. A touch beside the window closes it.
/// Nothing in the game opens it today.
class UISysNoticeController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UISysNotice", "res/asset/common/json/MasterNotice.json", {.touch = true, .priority = -129}};

    /// Takes a notice with `Dsc`, `Issuer` and `StartTime`, the seconds since 1970.
    explicit UISysNoticeController(Value notice = {}) : notice_(std::move(notice)) {}
    void onEnter() override;

private:
    void showText(const std::string& text);

    const Value notice_;
};
