#include "activity/DMEatFood.h"

#include "framework/NotificationCenter.h"
#include "framework/functions.h"

#include <fmt/format.h>

namespace {

std::vector<ActivityItem> meals;
Owner started;

ActivityItem mealAt(int meal) {
    const bool known = meal > 0 && static_cast<std::size_t>(meal) <= meals.size();
    return known ? meals[static_cast<std::size_t>(meal) - 1] : ActivityItem{};
}

}  // namespace

void DMEatFood::init() {
    meals.clear();
    NotificationCenter::listen<OpenEatFood>(started, [](const OpenEatFood& listed) {
        if (const ActivityQueue* queue = findQueue(listed.queues, ActivityQueue::EatFood)) meals = queue->items;
    });
}

void DMEatFood::cleanup() {
    started.endAll();
}

std::string DMEatFood::getNameByIndex(int meal) {
    return getDispText(mealAt(meal).db(), "Name");
}

std::string DMEatFood::getTimeByIndex(int meal) {
    const Value& row = mealAt(meal).db();
    return row.isNothing() ? "00-00" : fmt::format("{}-{}", row["StartTime"].text(), row["EndTime"].text());
}

int DMEatFood::getStateByIndex(int meal) {
    return mealAt(meal).status;
}

int DMEatFood::getIDByIndex(int meal) {
    return mealAt(meal).db()["ID"].integer();
}
