// No tasks yet: none leads anywhere, and no news of them has to be held back. The tasks' own room takes the place of
// this file.

#include "menu/TaskM.h"

void TaskM::setDelay(bool) {}

TaskM::FuncGuide TaskM::judgeFuncGudie() {
    return {};
}
void TaskM::clearGuide(int) {}
