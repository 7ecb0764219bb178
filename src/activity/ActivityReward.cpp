#include "activity/ActivityReward.h"

#include "activity/ActivityMgr.h"
#include "activity/ActivitySky.h"
#include "engine/ScrollView.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

namespace {

constexpr std::size_t kInRow = 4, kFew = 2;
constexpr float kLarge = 1.35f;  // the scale of a few rewards

}  // namespace

void ActivityReward::show(const std::string& title, const std::vector<RewardEntry>& rewards,
                          std::function<void()> seen) {
    get<Label>("Des_label").setText(title);
    // A few stand in the middle of the panel. More begin at the top and can be scrolled.
    const bool fewer = rewards.size() <= kInRow;
    get("Item_list").setVisible(!fewer);
    get("Item_panel").setVisible(fewer);
    get("Light").setVisible(fewer);
    get("Item_panel").setScale(rewards.size() <= kFew ? kLarge : 1);
    UICommModule::putRewards(*this, get(fewer ? "Item_panel" : "Item_list"), rewards, fewer ? 0 : int(kInRow));
    root().setVisible(true);
    const auto leave = [this, seen = std::move(seen)] {
        root().setVisible(false);
        seen();
        sky_.celebrate();
    };
    onTap("Button_sure", leave);
    onBack("Close_btn", leave);
}

void ActivityReward::show(int itemId, const Value& reply, std::function<void()> seen) {
    if (itemId == 0) return;
    const Value& item = ActivityItem{.ActivityItemID = itemId}.db();
    show(getDispText(item, "Name"), rewardsGained(reply), std::move(seen));
}
