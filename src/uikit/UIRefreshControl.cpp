#include "uikit/UIRefreshControl.h"

#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/Money.h"

void UIRefreshControl::onEnter() {
    const TextStyle words = ccs::plain(18, ccs::kInk);
    get<Sprite>("Title").setPicture(getLanguagePath(res::common("comm_refreshTitle_cn")));
    auto& question = get<RichText>("Question");
    question.text(strInfo_ + " ", words);
    if (const Money* money = moneyOf(nType_)) question.picture(res::common(money->sign), 0.82f);
    question.text(joined("", ',', punctuated(getTips("ifgoon"), '?')), words);
    onTap("Button_cancel", [this] { close(); });
    onTap("Button_ok", [this] {
        const std::function<void()> go = func_;
        close();
        go();
    });
}
