#include "activity/actMonthCardController.h"

#include "activity/ActivityMainController.h"
#include "engine/Button.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "recharge/RechargM.h"

#include <algorithm>

namespace {

enum Gift : std::size_t { Card, Daily };
constexpr int kDays = 30;  // that each purchase adds

/// Gives an item of the activity, or nothing when the server didn't list it.
ActivityItem* item(Gift gift) {
    ActivityQueue* queue = ActivityMgr::getDataByID(ActivityQueue::MonthCard);
    return queue && gift < queue->items.size() ? &queue->items[gift] : nullptr;
}

void claim(Gift gift) {
    if (const ActivityItem* wanted = item(gift))
        ActivityMainController::openActivityReward(ActivityQueue::MonthCard, wanted->ActivityItemID);
}

}  // namespace

void actMonthCardController::onEnter() {
    onTap("BuyCard_Btn", [] { RechargM::buy(RechargM::kMonthCard); });
    onTap("GetCard_Btn", [] { claim(Card); });
    onTap("DailyGet_Btn", [] { claim(Daily); });
    listen<OpenActivityReward_success>([this](const OpenActivityReward_success& claimed) {
        if (claimed.RewardQueueID == ActivityQueue::MonthCard) onClaimed(claimed.item);
    });
    listen<OnBuyMonthCardResult>([this](const OnBuyMonthCardResult& bought) {
        if (bought.productId == RechargM::kMonthCard) onBought();
    });
    listen(msgid_P_OPACTIVITYPAGE_ACK, [this] { show(); });
    show();
}

/// Today's diamonds can be claimed once, also by a player who buys his next card while one runs.
void actMonthCardController::onBought() {
    if (ActivityItem* card = item(Card)) card->status = ActivityItem::Claimable;
    if (ActivityItem* daily = item(Daily)) {
        if (daily->status == ActivityItem::NotYet) daily->status = ActivityItem::Claimable;
        daily->Num += kDays;
    }
    showChange();
}

void actMonthCardController::onClaimed(int itemId) {
    for (const Gift gift : {Card, Daily})
        if (ActivityItem* claimed = item(gift); claimed && claimed->ActivityItemID == itemId)
            claimed->status = ActivityItem::Claimed;
    showChange();
}

void actMonthCardController::show() {
    const ActivityItem none;
    const ActivityItem &card = item(Card) ? *item(Card) : none, &daily = item(Daily) ? *item(Daily) : none;

    get("BuyCard_Btn").setVisible(card.status == ActivityItem::NotYet);
    showClaim("GetCard_Btn", card.status);
    get("btn_mask1").setVisible(card.status == ActivityItem::Claimed);

    showClaim("DailyGet_Btn", daily.status);
    get("btn_mask2").setVisible(daily.status != ActivityItem::Claimable);
    // The server counts today until midnight. The player counts it until he has claimed its diamonds.
    const int days = daily.status == ActivityItem::Claimable ? daily.Num : std::max(daily.Num - 1, 0);
    get<Label>("DayLeft_Label").setText(getTips("surplus_days", {days}));
    get("DaysLeft").setVisible(daily.status != ActivityItem::NotYet);
}

/// Shows what a purchase or a claim has changed. One of the two rewards may wait when the other was claimed.
void actMonthCardController::showChange() {
    show();
    const auto waits = [](Gift gift) { return item(gift) && item(gift)->status == ActivityItem::Claimable; };
    ActivityMainController::setActivityTips(ActivityQueue::MonthCard, waits(Card) || waits(Daily));
}

/// Shows the button of something that can be claimed or was claimed.
void actMonthCardController::showClaim(const char* widget, int status) {
    auto& button = get<Button>(widget);
    button.setVisible(status != ActivityItem::NotYet);
    button.setEnabled(status == ActivityItem::Claimable);
    button.setCaption(getTips(status == ActivityItem::Claimable ? "str_task_claim" : "已领取"));
}
