#pragma once

#include "menu/TaskM.h"

#include <vector>

/// The task list as the server has told it last.
class DMTask {
public:
    /// Reads the list in the reply to a request for it or to a claim. Tasks that no table knows are left out.
    void InitData(const Value& reply);

    /// The tasks of a tab in the order in which they are shown: first those that can be claimed.
    std::vector<Task> tasksOn(TaskM::Tab tab) const;
    /// Whether a task on that tab can be claimed.
    bool canClaim(TaskM::Tab tab) const;
    bool isEmpty(TaskM::Tab tab) const;

    /// Says which tab is to be shown: the remembered one, else that of the first task that can be claimed, else one
    /// that has tasks.
    TaskM::Tab chooseTab(std::optional<TaskM::Tab> remembered) const;

private:
    std::vector<Task> tasks_;
};

/// How a task is written: its type, such as "[Daily]", and its title.
struct TaskTitle {
    std::string type, name;
    bool ownType = false;  // whether the type stands in the table
};
TaskTitle titleOf(const Task& task);
