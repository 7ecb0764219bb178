#include "tasks/DMTask.h"

#include "framework/functions.h"
#include "messages/Constants.h"

#include <algorithm>

namespace {

/// Tasks of activities belong to no tab.
bool belongsTo(const Task& task, TaskM::Tab tab) {
    const int kind = task.db["TaskKind"].integer();
    if (tab == TaskM::DailyTab) return kind == G_DEF::DAILY_LINE;
    return kind == G_DEF::MAIN_LINE || kind == G_DEF::SECONDARY_LINE;
}

}  // namespace

void DMTask::InitData(const Value& reply) {
    tasks_.clear();
    for (const Value& record : reply["TaskInfo"].items())
        if (Task task = Task::read(record); !task.db.isNothing()) tasks_.push_back(std::move(task));
}

std::vector<Task> DMTask::tasksOn(TaskM::Tab tab) const {
    std::vector<Task> shown;
    std::ranges::copy_if(tasks_, std::back_inserter(shown), [tab](const Task& task) { return belongsTo(task, tab); });
    std::ranges::stable_sort(shown, {}, [](const Task& task) {
        return std::pair(task.TState != Task::Finished, task.db["OrderRule"].integer());
    });
    return shown;
}

bool DMTask::canClaim(TaskM::Tab tab) const {
    return std::ranges::any_of(
        tasks_, [tab](const Task& task) { return task.TState == Task::Finished && belongsTo(task, tab); });
}

bool DMTask::isEmpty(TaskM::Tab tab) const {
    return std::ranges::none_of(tasks_, [tab](const Task& task) { return belongsTo(task, tab); });
}

TaskM::Tab DMTask::chooseTab(std::optional<TaskM::Tab> remembered) const {
    const auto first = std::ranges::find(tasks_, Task::Finished, &Task::TState);
    const bool anyDone = first != tasks_.end();
    const TaskM::Tab wanted = anyDone && belongsTo(*first, TaskM::DailyTab) ? TaskM::DailyTab : TaskM::MainTab;
    const TaskM::Tab tab = remembered.value_or(wanted);
    return tab == TaskM::MainTab && !anyDone && isEmpty(TaskM::MainTab) ? TaskM::DailyTab : tab;
}

TaskTitle titleOf(const Task& task) {
    const std::string title = getDispText(task.db, "Name");
    const std::size_t cut = title.find('$');
    if (cut == std::string::npos) return {TaskM::setTaskTypeColor(task.db["TaskKind"].integer()).text, title};
    return {title.substr(0, cut), title.substr(cut + 1), true};
}
