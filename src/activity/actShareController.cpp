#include "activity/actShareController.h"

#include "activity/ActivityMainController.h"
#include "engine/Button.h"
#include "messages/MsgID.h"

namespace {

constexpr int kReward = 12;  // the activity's item

ActivityItem* reward() {
    ActivityQueue* queue = ActivityMgr::getDataByID(ActivityQueue::Share);
    return queue && !queue->items.empty() ? &queue->items.front() : nullptr;
}

}  // namespace

void actShareController::onEnter() {
    onTap("btn_share", [] {
        if (reward() && reward()->status == ActivityItem::Claimable)
            ActivityMainController::openActivityReward(ActivityQueue::Share, kReward);
    });
    listen<OpenActivityReward_success>([this](const OpenActivityReward_success& claimed) {
        if (claimed.RewardQueueID != ActivityQueue::Share || claimed.item != kReward || !reward()) return;
        reward()->status = ActivityItem::Claimed;
        show();
    });
    listen(msgid_P_OPACTIVITYPAGE_ACK, [this] { show(); });
    show();
}

void actShareController::show() {
    const bool isClaimed = reward() && reward()->status == ActivityItem::Claimed;
    get("HaveGet_Label").setVisible(isClaimed);
    get("btn_share").setVisible(!isClaimed);
}
