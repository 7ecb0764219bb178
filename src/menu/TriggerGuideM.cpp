// No guides yet: whatever is asked, none is due and none runs. The tutorial's own room takes the place of this file.

#include "menu/TriggerGuideM.h"

#include "framework/NotificationCenter.h"
#include "menu/TaskM.h"

void TriggerGuideM::createGuide(int, const GuideReport&) {}
bool TriggerGuideM::stepUpdate(Serial, int, const GuideReport&) {
    return false;
}
void TriggerGuideM::stopGuide() {}
void TriggerGuideM::setOperationEnd(int serial) {
    TaskM::clearGuide(serial);
}

void TriggerGuideM::triggerfuncGuide() {
    const auto [enable, step] = TaskM::judgeFuncGudie();
    NotificationCenter::postEvent(FuncGuideTask{enable, step});
}

bool TriggerGuideM::judgeHaveGuide(int) {
    return false;
}
int TriggerGuideM::getWaiting() {
    return 0;
}
bool TriggerGuideM::alreadyOpen() {
    return false;
}
