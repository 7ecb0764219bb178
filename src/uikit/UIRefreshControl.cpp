#include "uikit/UIRefreshControl.h"

#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "player/RewardEntry.h"

void UIRefreshControl::onEnter() {
    const TextStyle words = ccs::plain(18, Color{0x4a, 0x2f, 0x16});
    get<Sprite>("Title").setPicture(getLanguagePath(res::common("comm_refreshTitle_cn")));
    auto& question = get<RichText>("Question");
    question.text(strInfo_ + " ", words);
    if (nType_ == RewardEntry::Coins || nType_ == RewardEntry::Gems)
        question.picture(res::common(nType_ == RewardEntry::Coins ? "comm_gold" : "comm_gem"), 0.82f);
    question.text(", " + punctuated(getTips("ifgoon"), '?'), words);
    onTap("Button_cancel", [this] { close(); });
    onTap("Button_ok", [this] {
        const std::function<void()> go = func_;
        close();
        go();
    });
}
