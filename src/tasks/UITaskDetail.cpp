#include "tasks/UITaskDetail.h"

#include "engine/Button.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "tasks/DMTask.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr int kInRow = 3;                   // rewards
constexpr float kLarge = 1.2f, kUsual = 1;  // one or two rewards are shown larger than three
constexpr float kTwoRows = 0.68f;
constexpr float kNameAlone = 416, kName = 404;  // the title's height on the sheet, without and with a type above it

std::vector<RewardEntry> rewardsIn(const Value& row) {
    std::vector<RewardEntry> rewards = rewardsOf(row);
    std::erase_if(rewards, [](const RewardEntry& reward) { return reward.count == 0; });
    return rewards;
}

}  // namespace

std::string progressOf(const Task& task) {
    const int goal = std::max(task.db["FinishConditionParam1"].integer(), 1);
    int reached = task.TState == Task::Finished ? 1 : 0;
    if (task.reached) reached = task.countsLevels ? *task.reached : std::min(*task.reached, goal);
    return fmt::format("{}/{}", reached, goal);
}

void UITaskDetail::showTask(const Task& task) {
    showText(task);
    showRewards(task.db);
    showButton(task);
}

void UITaskDetail::showText(const Task& task) {
    const TaskTitle title = titleOf(task);
    const bool hasType = title.type != " ";
    get<Label>("TaskType").setText(title.type);
    get<Label>("TaskName").setText(title.name);
    get("TaskName").setY(hasType ? kName : kNameAlone);
    get<Label>("ContentText").setText(getDispText(task.db, "Dsc"));
    get<Label>("DemandLabel").setText(progressOf(task));
    get("Seal").setVisible(task.TState == Task::Finished);
}

void UITaskDetail::showRewards(const Value& row) {
    const std::vector<RewardEntry> rewards = rewardsIn(row);
    const int many = static_cast<int>(rewards.size());
    Node& place = get("taskPropsBask");
    place.setScale(many > kInRow ? kTwoRows : many == kInRow ? kUsual : kLarge);
    UICommModule::putRewards(*this, place, rewards, many > kInRow ? kInRow : 0);
}

void UITaskDetail::showButton(const Task& task) {
    const std::string where = task.db["ModuleForward"].text();
    const bool locked = task.TState == Task::NotAccepted, done = task.TState == Task::Finished;
    Label& prompt = get<Label>("PromptLabel");
    prompt.setVisible(locked);
    prompt.setText(getTips("need_level", {task.db["AcceptLevel"]}));

    // What is only claimed, such as the gift of a month card, can't be travelled to.
    const bool waits = !done && where == MenuM::eMenu_Get;
    const bool renews = waits && task.LastNum.value_or(1) != 0;
    auto& button = get<Button>("GoToBtn");
    button.setVisible((done || task.TState == Task::Accepted) && where != MenuM::eMenu_NONE);
    button.setEnabled(!waits);
    button.setCaption(getTips(renews ? "str_task_renew" : done || waits ? "str_task_claim" : "str_task_go"));
}
