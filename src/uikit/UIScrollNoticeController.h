#pragma once

#include "framework/Behavior.h"

/// The marquee: shows the server's broadcasts one after another, as a line that runs through a strip. It closes itself
/// when none is left. Whoever wants to show a new broadcast closes it and opens it again.
class UIScrollNoticeController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIScrollNotice", "res/asset/common/atlas/uiUtils/uiUtils_ScrollNotice.json", {.z = Opening::kOverAll}};
    void onEnter() override;
    void onUpdate(double) override;

private:
    void showNext();
};
