#include "activity/ActivityReward.h"

#include "activity/ActivitySky.h"
#include "engine/ScrollView.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

namespace {

constexpr std::size_t kInRow = 4, kFew = 2;
constexpr float kLarge = 1.35f;  // the scale of a few rewards

}  // namespace

void ActivityReward::show(const ShowRewards& gained) {
    get<Label>("Des_label").setText(gained.title);
    // A few stand in the middle of the panel. More begin at the top and can be scrolled.
    const bool fewer = gained.rewards.size() <= kInRow;
    get("Item_list").setVisible(!fewer);
    get("Item_panel").setVisible(fewer);
    get("Light").setVisible(fewer);
    get("Item_panel").setScale(gained.rewards.size() <= kFew ? kLarge : 1);
    UICommModule::putRewards(*this, get(fewer ? "Item_panel" : "Item_list"), gained.rewards, fewer ? 0 : int(kInRow));
    root().setVisible(true);
    const auto leave = [this, seen = gained.seen] {
        root().setVisible(false);
        seen();
        NotificationCenter::postEvent(RewardSeen{});
    };
    onTap("Button_sure", leave);
    onBack("Close_btn", leave);
}

void ActivityReward::show(int itemId, const Value& reply, std::function<void()> seen) {
    if (itemId == 0) return;
    const Value& item = ActivityItem{.ActivityItemID = itemId}.db();
    show({.title = getDispText(item, "Name"), .rewards = rewardsGained(reply), .seen = std::move(seen)});
}
