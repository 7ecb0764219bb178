#pragma once

#include "framework/Behavior.h"
#include "menu/TaskM.h"

/// The sheet that tells all about the chosen task: what is to be done, how far the player is, and what he gets.
class UITaskDetail : public Behavior {
public:
    void showTask(const Task& task);

private:
    void showText(const Task& task);
    void showRewards(const Value& row);
    void showButton(const Task& task);
};

/// Writes how much of a task is done: "3/10".
std::string progressOf(const Task& task);
