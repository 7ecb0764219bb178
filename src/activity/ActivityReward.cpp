#include "activity/ActivityReward.h"

#include "activity/ActivityMgr.h"
#include "activity/ActivitySky.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "player/RewardEntry.h"
#include "uikit/UICommModule.h"

void ActivityReward::show(int itemId, const Value& reply, std::function<void()> closed) {
    if (itemId == 0) return;
    const Value& item = ActivityItem{.ActivityItemID = itemId}.db();
    if (!item.isNothing()) get<Label>("Des_label").setText(getDispText(item, "Name"));
    UICommModule::putRewards(*this, get("Item_panel"), rewardsGained(reply));
    root().setVisible(true);
    const auto leave = [this, closed = std::move(closed)] {
        root().setVisible(false);
        closed();
        NotificationCenter::postEvent(RewardSeen{});
    };
    onTap("Button_sure", leave);
    onBack("Close_btn", leave);
}
