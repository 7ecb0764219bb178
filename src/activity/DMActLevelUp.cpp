#include "activity/DMActLevelUp.h"

#include "activity/ActivityMainController.h"
#include "db/DB.h"
#include "framework/NotificationCenter.h"

#include <algorithm>

namespace {

struct State {
    std::vector<const Value*> rows;
    std::vector<ActivityItem> items;  // as the server has told them last
    int waiting = 0, claimed = 0;
};
State state;
Owner started;

std::vector<const Value*> levelRows() {
    std::vector<const Value*> rows;
    for (const Value& row : DB::getTable("activityprop"))
        if (row["ActivityBaseID"].integer() == ActivityQueue::LevelUp) rows.push_back(&row);
    std::ranges::stable_sort(rows, {}, [](const Value* one) { return (*one)["Idx"].integer(); });
    return rows;
}

void load(const std::vector<ActivityQueue>& queues) {
    if (const ActivityQueue* queue = findQueue(queues, ActivityQueue::LevelUp)) state.items = queue->items;
    state.rows = levelRows();
    state.waiting = static_cast<int>(std::ranges::count(state.items, ActivityItem::Claimable, &ActivityItem::status));
    state.claimed = 0;
}

void countClaim(const OpenActivityReward_success& claimed) {
    if (claimed.RewardQueueID != ActivityQueue::LevelUp) return;
    if (++state.claimed == state.waiting) ActivityMainController::setActivityTips(ActivityQueue::LevelUp, false);
}

const ActivityItem* itemAt(int index) {
    const bool known = index > 0 && static_cast<std::size_t>(index) <= state.items.size();
    return known ? &state.items[static_cast<std::size_t>(index) - 1] : nullptr;
}

}  // namespace

void DMActLevelUp::init() {
    state = {};
    state.rows = levelRows();
    NotificationCenter::listen<OpenLevelUp>(started, [](const OpenLevelUp& listed) { load(listed.queues); });
    NotificationCenter::listen<OpenActivityReward_success>(started, countClaim);
}

void DMActLevelUp::cleanup() {
    started.endAll();
}

int DMActLevelUp::getAmount() {
    return static_cast<int>(state.rows.size());
}

const Value& DMActLevelUp::getDataByIndex(int index) {
    return index > 0 && index <= getAmount() ? *state.rows[static_cast<std::size_t>(index) - 1] : kNothing;
}

std::optional<int> DMActLevelUp::getStateById(int id) {
    const auto found = std::ranges::find(state.items, id, &ActivityItem::ActivityItemID);
    return found == state.items.end() ? std::nullopt : std::optional(found->status);
}

bool DMActLevelUp::getIsDouble(int index) {
    const ActivityItem* item = itemAt(index);
    return item && (item->Num > 0 || item->HasDouble);
}

int DMActLevelUp::getDoubleNumber(int index) {
    const ActivityItem* item = itemAt(index);
    return item ? std::max(item->Num, 0) : 0;
}

std::optional<int> DMActLevelUp::getTwoById(int id) {
    const Value& row = DB::getTable("activityupdaterateprop").find("ActivityID", id);
    return row.isNothing() ? std::nullopt : std::optional(row["Rate"].integer());
}

int DMActLevelUp::getNoGetAmount() {
    return state.waiting;
}
int DMActLevelUp::getGetAmount() {
    return state.claimed;
}
