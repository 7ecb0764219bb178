#pragma once

#include "localworld/Player.h"

namespace localworld {

/// Remembers that the player did something that tasks ask for, by an event of G_DEF such as `G_DEF::ETT_Strengthen`.
/// What his heroes, level and victories tell by themselves needn't be remembered.
void did(Player& player, int event, int times = 1);

/// The tasks that he sees, in the form of `TaskInfo`: one for each line whose turn has come.
Value tasksOf(const Player& player);
/// One of his tasks, a row of the table `taskprop`, as it stands in such a list.
Value taskRecord(const Player& player, const Value& task);

/// The states of a task
enum class TaskState { NotAccepted, Accepted, Finished, Claimed };
TaskState taskState(const Player& player, const Value& task);

/// The first task of a line that the player wasn't paid for, or nothing.
const Value& nextTask(const Player& player, int line);
/// Remembers that the player was paid for a task.
void markPaid(Player& player, const Value& task);

}  // namespace localworld
