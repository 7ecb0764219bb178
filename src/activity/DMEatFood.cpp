#include "activity/DMEatFood.h"

#include "framework/NotificationCenter.h"
#include "framework/functions.h"

#include <fmt/format.h>

namespace {

struct State {
    std::vector<ActivityItem> meals;
};
State state;
Owner started;

ActivityItem mealAt(int meal) {
    const bool known = meal > 0 && static_cast<std::size_t>(meal) <= state.meals.size();
    return known ? state.meals[static_cast<std::size_t>(meal) - 1] : ActivityItem{};
}

}  // namespace

void DMEatFood::init() {
    state = {};
    NotificationCenter::listen<OpenEatFood>(started, [](const OpenEatFood& listed) {
        if (const ActivityQueue* queue = findQueue(listed.queues, ActivityQueue::EatFood)) state.meals = queue->items;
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
