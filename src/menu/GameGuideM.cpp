// No guides yet: whatever is asked, none is due and none runs. The tutorial's own room takes the place of this file.

#include "menu/GameGuideM.h"

#include "framework/SceneM.h"
#include "player/game.h"

bool GameGuideM::isDue() {
    return false;
}
bool GameGuideM::createGuide(const GuideReport&) {
    return false;
}
bool GameGuideM::stepUpdate(Step, int, const GuideReport&) {
    return false;
}
void GameGuideM::stopGuide() {}
void GameGuideM::setOperationEnd(Step) {}
void GameGuideM::teamLvUpGuide(int) {}

void GameGuideM::setDisEventsGuide(bool on) {
    SceneM::setDispatchEventsGuide(on);
}

bool GameGuideM::judgeHaveGuide(Step) {
    return false;
}
bool GameGuideM::alreadyOpen() {
    return false;
}
bool GameGuideM::funcDisable() {
    return !game::LoadComplete;  // the main city tells what is due when it is shown
}
