#include "menu/TriggerGuideM.h"

#include "config/GlobalConfig.h"
#include "framework/NotificationCenter.h"
#include "menu/TaskM.h"
#include "tutorial/GuideRun.h"
#include "tutorial/UIGGdialogue.h"

#include <algorithm>

namespace {

constexpr int kOptionalStart = TriggerGuideM::tgWearEquip;  // the player may refuse this guide and all behind it

struct State {
    Guides guideList;
    Guide* running = nullptr;
};
State state;

/// Ends the running guide as done. Its task stays due, unless it is cleared.
void endRunning() {
    std::exchange(state.running, nullptr)->Completeness = Guide::Done;
    GuideRun::end();
    NotificationCenter::postEvent(FuncGuideTask{.bfuncOpen = TaskM::judgeFuncGudie(false).enable});
}

void finished(bool) {
    TaskM::clearGuide(state.running->Step);
    endRunning();
}

constexpr GuideRun::Manager kManager{
    .leftSpeaker = [] { return UIGGdialogue::kSprite; }, .finished = finished, .giveUp = TriggerGuideM::stopGuide};

}  // namespace

void TriggerGuideM::init(const Value& entered) {
    state = {.guideList = readGuides("triggerguideprop")};
    const Value& done = entered["Guide"];
    for (auto& [serial, guide] : state.guideList) {
        if (serial >= kOptionalStart) continue;
        const bool told = config::GAME_GUIDE && serial <= static_cast<int>(done.size());
        guide.Completeness = told ? done[serial - 1].integer() : Guide::Done;
    }
}

void TriggerGuideM::cleanup() {
    state.running = nullptr;
}

void TriggerGuideM::createGuide(int serial, const GuideReport& report) {
    if (!config::GAME_GUIDE || !judgeHaveGuide(serial)) return;
    const auto guide = state.guideList.find(serial);
    if (guide == state.guideList.end()) return;
    state.running = &guide->second;
    if (serial < kOptionalStart) GuideRun::showCity();
    NotificationCenter::postEvent(FuncGuideTask{});
    GuideRun::start(guide->second, kManager, report);
}

bool TriggerGuideM::stepUpdate(std::string_view hint, const GuideReport& report) {
    return state.running && GuideRun::report(*state.running, hint, report);
}

void TriggerGuideM::stopGuide() {
    if (state.running) endRunning();
}

void TriggerGuideM::pauseGuide() {
    if (std::exchange(state.running, nullptr)) GuideRun::end();
}

void TriggerGuideM::setOperationEnd(int serial) {
    if (alreadyOpen() || GameGuideM::alreadyOpen()) return;
    const auto guide = state.guideList.find(serial);
    if (guide != state.guideList.end()) guide->second.Completeness = Guide::Done;
    TaskM::clearGuide(serial);
}

void TriggerGuideM::triggerfuncGuide() {
    auto [enable, step] = TaskM::judgeFuncGudie();
    if (const int waiting = getWaiting()) step = waiting;
    NotificationCenter::postEvent(FuncGuideTask{enable, step});
}

bool TriggerGuideM::judgeHaveGuide(int serial) {
    if (serial >= kOptionalStart) return true;
    const auto guide = state.guideList.find(serial);
    if (guide == state.guideList.end()) return false;
    if (guide->second.Completeness == Guide::Done) TaskM::clearGuide(serial);
    return guide->second.Completeness != Guide::Done;
}

int TriggerGuideM::getWaiting() {
    const auto waiting = std::ranges::find_if(
        state.guideList, [](const auto& entry) { return entry.second.Completeness == Guide::Triggered; });
    return waiting == state.guideList.end() ? 0 : waiting->first;
}

bool TriggerGuideM::alreadyOpen() {
    return state.running != nullptr;
}
