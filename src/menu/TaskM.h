#pragma once

#include "base/Value.h"
#include "engine/Geometry.h"

#include <optional>
#include <string>

/// Some task leads to a feature of the game, or none does any more. Posted whenever that may have changed.
struct FuncGuideTask {
    bool bfuncOpen = false;
    int step = 0;  // the triggered guide that is due; 0 for none
};
/// The red dot of the tasks has to be drawn anew: `TaskM::getTaskTip` says whether there is one.
struct UpdateTaskTip {};

/// One of the player's tasks, as the game server tells it in a list `TaskInfo`.
struct Task {
    enum State { NotAccepted, Accepted, Finished, Claimed };

    int TLineID = 0, TIdx = 0;
    State TState = NotAccepted;
    std::optional<int> reached = {};  // how far the player has come, if the task counts
    bool countsLevels = false;        // whether that is a level
    std::optional<int> LastNum = {};  // the days that a renewable task has left
    Value db = {};                    // its row of the table `taskprop`, or nothing

    static Task read(const Value& record);
};

/// The player's tasks: which of them lead to a guide, whether one waits to be claimed, and where each is done. The
/// lists themselves belong to the screens that show them. The code stands in `src/tasks`.
namespace TaskM {

void init();
void cleanup();

/// Gives a task's row of the table `taskprop`, or nothing.
const Value& getDB(int line, int idx);
/// Brings the player to where a task is done. The caller has closed its own screen.
void switchScene(const Task& task);

/// True holds the news of a level-up back, because a fight is under way that will tell it at its end.
void setDelay(bool delay);

// Tasks that lead to a guide. The server tells of them, and no list shows them.

/// Whether a task leads to a feature, and the triggered guide that a finished task has made due, 0 for none.
struct FuncGuide {
    bool enable = false;
    int step = 0;
};
/// Tells whether a task leads to a feature, and which guide is due. With `isFunc` false it leaves out the guide.
FuncGuide judgeFuncGudie(bool isFunc = true);
/// The triggered guide that is due first; 0 for none.
int judgeStepGudieStep();
/// The triggered guide has run, so its task no longer waits for it.
void clearGuide(int serial);

/// Whether a finished task waits to be claimed. Setting it posts UpdateTaskTip.
bool getTaskTip();
void setTaskTip(bool shown);

// The task window
bool getOpenTask();
void setOpenTask(bool open);
/// The tabs of the task window. There is no second one.
enum Tab { MainTab = 1, DailyTab = 3 };
/// The tab that the task window shows next. Without one it chooses by itself.
std::optional<Tab> getOffLine();
void setOffLine(std::optional<Tab> tab);

/// How a task's kind is written before its title.
struct TypeLabel {
    Color color;
    std::string text;  // a blank for the kinds that have no name
};
TypeLabel setTaskTypeColor(int kind);

}  // namespace TaskM
