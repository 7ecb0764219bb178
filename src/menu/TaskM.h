#pragma once

/// Some task leads to a feature of the game, or none does any more. Posted whenever that may have changed.
struct FuncGuideTask {
    bool bfuncOpen = false;
    int step = 0;  // the triggered guide that is due; 0 for none
};

/// What other rooms ask of the player's tasks.
namespace TaskM {

/// True holds the news of a level-up back, because a fight is under way that will tell it at its end.
void setDelay(bool delay);

/// Whether a task leads to a feature, and the triggered guide that a finished task has made due, 0 for none.
struct FuncGuide {
    bool enable = false;
    int step = 0;
};
FuncGuide judgeFuncGudie();
/// The triggered guide has run, so its task no longer waits for it.
void clearGuide(int serial);

}  // namespace TaskM
