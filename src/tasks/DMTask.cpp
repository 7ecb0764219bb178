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
    std::copy_if(tasks_.begin(), tasks_.end(), std::back_inserter(shown),
                 [tab](const Task& task) { return belongsTo(task, tab); });
    std::stable_sort(shown.begin(), shown.end(), [](const Task& a, const Task& b) {
        const bool aDone = a.TState == Task::Finished, bDone = b.TState == Task::Finished;
        return aDone != bDone ? aDone : a.db["OrderRule"].integer() < b.db["OrderRule"].integer();
    });
    return shown;
}

bool DMTask::canClaim(TaskM::Tab tab) const {
    return std::any_of(tasks_.begin(), tasks_.end(),
                       [tab](const Task& task) { return task.TState == Task::Finished && belongsTo(task, tab); });
}

bool DMTask::isEmpty(TaskM::Tab tab) const {
    return std::none_of(tasks_.begin(), tasks_.end(), [tab](const Task& task) { return belongsTo(task, tab); });
}

TaskM::Tab DMTask::chooseTab(std::optional<TaskM::Tab> remembered) const {
    const auto first =
        std::find_if(tasks_.begin(), tasks_.end(), [](const Task& task) { return task.TState == Task::Finished; });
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
