#include "activity/actLevelUpController.h"

#include "activity/ActivityMainController.h"
#include "activity/DMActLevelUp.h"
#include "dialogs/UISystemTips.h"
#include "engine/ListView.h"
#include "framework/ResM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "player/RewardEntry.h"
#include "uikit/UICommModule.h"

namespace {

constexpr const char* kList = "ScrollView_LevelUp";
constexpr double kBeforeScroll = 0.5;

/// The picture of the money behind the amount in a title; other rewards have none.
const char* signOf(const RewardEntry& reward) {
    if (reward.kind == RewardEntry::Coins) return "comm_widgetCoin";
    return reward.kind == RewardEntry::Diamonds ? "comm_widgetGold" : nullptr;
}

}  // namespace

void actLevelUpController::onEnter() {
    loadItems();
    performWithDelay([this] { showClaimable(); }, kBeforeScroll);
    listen(msgid_P_OPACTIVITYPAGE_ACK, [this] { get<ListView>(kList).whenFree([this] { loadItems(); }); });
    listen<OpenActivityReward_success>([this](const OpenActivityReward_success& claimed) {
        if (claimed.RewardQueueID == ActivityQueue::LevelUp) onClaimed(claimed.item);
    });
}

void actLevelUpController::loadItems() {
    auto& list = get<ListView>(kList);
    const Vec2 place = list.offset();
    list.fill(DMActLevelUp::getAmount(), [this](Node& cell, int index) { loadItemData(cell, index + 1); });
    list.setOffset(place);
}

/// A reward that can be claimed may stand below all that the player has already.
void actLevelUpController::showClaimable() {
    auto& list = get<ListView>(kList);
    list.finishFilling();
    for (int i = 0; i < list.count(); ++i)
        if (list.cell(i)->get("Image_claim").visible()) return list.show(*list.cell(i));
}

void actLevelUpController::loadItemData(Node& cell, int index) {
    const Value& row = DMActLevelUp::getDataByIndex(index);
    const std::vector<RewardEntry> rewards = rewardsOf(row);
    if (rewards.empty()) return;
    cell.setTag(row["ID"].integer());
    const RewardEntry& first = rewards.front();
    auto icon = UICommModule::createImgByParams(first);
    if (icon) icon->setCount(first.count);
    UICommModule::put(cell.get("Icon"), std::move(icon));
    cell.get<Label>("Label_desc").setText(getDispText(row, "Desc"));
    cell.get<Label>("Label_name").setText(getDispText(row, "Name"));
    cell.get<Label>("Label_amount").setText(first.count);
    const char* sign = signOf(first);
    cell.get("Image_money").setVisible(sign != nullptr);
    if (sign) cell.get<Sprite>("Image_money").setPicture(res::common(sign));

    const bool isDouble = DMActLevelUp::getIsDouble(index);
    const int rate = DMActLevelUp::getTwoById(row["ID"].integer()).value_or(1);
    cell.get("Label_left").setVisible(isDouble);
    cell.get<Label>("Label_left").setText(getTips("last_can_get", {DMActLevelUp::getDoubleNumber(index)}));
    cell.get("Image_Two").setVisible(isDouble && rate > 1);
    cell.get<Label>("Label_two").setText(fmt::format("X {}", rate));
    if (isDouble && rate > 1) cell.get<Sprite>("Image_rankBg").setPicture(res::common("comm_rankBg_2"));
    showState(cell, index);
}

void actLevelUpController::showState(Node& cell, int index) {
    const Value& row = DMActLevelUp::getDataByIndex(index);
    const int item = row["ID"].integer();
    const bool reached = PlayerM::getPlayLevel() >= row["FinishCond"].integer();
    const int state = DMActLevelUp::getStateById(item).value_or(-1);
    const bool claimable = state == ActivityItem::Claimable && reached;
    cell.get("Image_Black").setVisible(state == ActivityItem::Claimed && reached);
    cell.get("Image_claim").setVisible(claimable);
    if (claimable) {
        cell.get<Sprite>("Image_itemBg").setPicture(res::common("comm_itemBg_2"));
        onTap(cell.get("Image_itemBg"),
              [item] { ActivityMainController::openActivityReward(ActivityQueue::LevelUp, item); });
    } else if (state == ActivityItem::NotYet && !reached) {
        onTap(cell.get("Image_itemBg"), [] { UISystemTips::SystemTips("team_level_no_arrive"); });
    }
}

void actLevelUpController::onClaimed(int item) {
    auto& list = get<ListView>(kList);
    list.finishFilling();
    Node* cell = list.inner().childByTag(item);
    if (!cell) return;
    cell->get<Sprite>("Image_itemBg").setPicture(res::common("comm_frame_11"));
    cell->get("Image_claim").setVisible(false);
    cell->get("Image_Black").setVisible(true);
    cell->get("Image_itemBg").setTouchable(false);
}
