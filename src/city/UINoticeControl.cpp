#include "city/UINoticeControl.h"

#include "city/SysNoticeM.h"
#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "framework/ccs.h"
#include "uikit/NoticeSheet.h"
#include "uikit/UICommModule.h"

namespace {

constexpr const char* kIndent = "\u3000\u3000";  // labels leave out ordinary blanks at their ends
constexpr float kRewardsHeight = 80, kGap = 10;

std::vector<RewardEntry> attached() {
    std::vector<RewardEntry> rewards;
    if (SysNoticeM::getNoticeFlag() == 0) return rewards;
    for (int place = 1; place <= 4; ++place)
        if (const auto reward = SysNoticeM::getParamsByIndex(place); reward && reward->kind != 0)
            rewards.push_back(*reward);
    return rewards;
}

}  // namespace

void UINoticeControl::onEnter() {
    onBack("Button_NoticeClose", [this] { close(); });
    if (const std::string title = SysNoticeM::getNoticeTitle(); !title.empty())
        get<Label>("Label_NoticeTitle").setText(title);

    auto& view = get<ScrollView>("ScrollView_Notice");
    const float width = view.size().width;
    Label& words = view.inner().add<Label>("", ccs::plain(17, ccs::COLOR_G_BROWNNESS));
    words.setWrap(width - 2 * kGap);
    words.setLineSpacing(kGap);
    if (const std::string text = SysNoticeM::getNoticeDesc(); !text.empty()) words.setText(kIndent + text);

    const std::vector<RewardEntry> rewards = attached();
    const float height = words.size().height + (rewards.empty() ? 0 : kRewardsHeight + kGap) + 2 * kGap;
    fitToNotice(get("Window"), view, height);
    view.setInnerSize({width, height});
    view.setSlider(get<Slider>("Slider_Notice"));
    const float top = view.inner().size().height - kGap;
    words.setAnchor(0, 1);
    words.setPosition(kGap, top);
    if (rewards.empty()) return;
    Node& row = view.inner().add<Node>();
    row.setName("Rewards");
    row.setSize(Size{width, kRewardsHeight});
    row.setAnchor(0, 1);
    row.setPosition(0, top - words.size().height - kGap);
    UICommModule::putRewards(*this, row, rewards);
}
