#include "menu/GameGuideM.h"

#include "config/GlobalConfig.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "menu/MainCityM.h"
#include "menu/TaskM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "smithy/DMSmithy.h"
#include "store/AppCall.h"
#include "tutorial/DMGameGuide.h"
#include "tutorial/GuideRun.h"
#include "tutorial/UIGGWordByWord.h"

#include <algorithm>

namespace {

// These guides can also begin in the window that the guide before them has opened.
constexpr int kStepLst[] = {GameGuideM::DrawHeroB, GameGuideM::RuneB, GameGuideM::Inlay};
// At these levels the player is always led on, whether or not another guide is due.
constexpr int kBeginner = 1, kHalfWay = 20;

struct State {
    Guides guideList;
    Guide* running = nullptr;
    bool canSetGems = true;       // false while nobody wears a piece into which one of the player's gems fits
    bool smithyAnswered = false;  // while the guide begins that can begin with its answer
};
State state;
Owner asking;

/// The first guide that isn't done, if the team's level allows it. Guides never overtake each other, but the one about
/// gems lets the next one pass while there is nothing to show.
Guide* dueGuide() {
    const auto first = std::ranges::find_if(state.guideList, [](const auto& entry) {
        const bool waits = entry.first == GameGuideM::Inlay && !state.canSetGems;
        return entry.second.Completeness != Guide::Done && !waits;
    });
    return first != state.guideList.end() && GameGuideM::judgeHaveGuide(GameGuideM::Step(first->first)) ? &first->second
                                                                                                        : nullptr;
}

/// Only the smithy knows who wears what. When it has answered, the guide that can begin does.
void askSmithy() {
    const ReplyHandler answered = [](const Reply& reply) {
        asking.endAll();
        DMSmithy smithy;
        smithy.InitData(reply.data);
        state.canSetGems = smithy.findGemPlace().has_value();
        state.smithyAnswered = true;
        NotificationCenter::postEvent(CreateGuide{});
        state.smithyAnswered = false;
    };
    asking.endAll();
    NetController::on(asking, msgid_P_OPEN_SMITHY_ACK, answered, answered);
    NetController::sendMsg(msgid_P_OPEN_SMITHY_REQ);
}

void markDone(Guide& guide) {
    AppCall::td_PageAction("PName_Main", fmt::format("NewUserGuid,ID:{}", guide.Step));
    guide.Completeness = Guide::Done;
}

/// Prepares the screen. A guide that goes on in an open window needs no way there.
void prepare(Guide& guide) {
    const bool mayGoOn = std::ranges::find(kStepLst, guide.Step) != std::end(kStepLst);
    const bool inside = mayGoOn && DMGameGuide::isInside(guide);
    guide.leftOut = inside ? static_cast<int>(std::ranges::count(guide.FlagLst, false, &GuideHint::InOutFlag)) : 0;
    guide.Idx = std::max(guide.Idx, guide.leftOut + 1);
    if (!inside) GuideRun::showCity();
}

void finished(bool clearUp) {
    GameGuideM::stopGuide();
    const int level = PlayerM::getPlayLevel();
    if (level > kBeginner && level != kHalfWay) {
        if (GameGuideM::isDue()) NotificationCenter::postEvent(CreateGuide{});
        return;
    }
    if (clearUp) GuideRun::showCity();
    NotificationCenter::postEvent(CreateGuide{});
}

constexpr GuideRun::Manager kManager{
    .leftSpeaker = PlayerM::getCaptainID, .finished = finished, .giveUp = GameGuideM::stopGuide};

}  // namespace

void GameGuideM::init(const Value& entered) {
    GuideRun::end();
    state = {.guideList = readGuides("funcguideprop")};
    const Value& done = entered["Guide"];
    for (auto& [step, guide] : state.guideList) {
        // A guide of which the server says nothing counts as done.
        const bool pending = config::GAME_GUIDE && step <= static_cast<int>(done.size()) && done[step - 1] != Value(1);
        guide.Completeness = pending ? Guide::Pending : Guide::Done;
    }
}

void GameGuideM::cleanup() {
    asking.endAll();
    GuideRun::end();
    state.running = nullptr;
}

void GameGuideM::firstBattle() {
    addComponent<UIGGWordByWord>(SceneM::curScene(), [] { SceneM::run("mainScene"); });
}

bool GameGuideM::isDue() {
    return dueGuide() != nullptr;
}

bool GameGuideM::createGuide(const GuideReport& report) {
    state.canSetGems = state.canSetGems || !state.smithyAnswered;
    Guide* due = dueGuide();
    if (due && due->Step == Inlay && !state.smithyAnswered) {
        askSmithy();
        return false;
    }
    state.running = due;
    if (!state.running) return false;
    TriggerGuideM::pauseGuide();
    prepare(*state.running);
    NotificationCenter::postEvent(FuncGuideTask{});
    GuideRun::start(*state.running, kManager, report);
    return true;
}

bool GameGuideM::stepUpdate(std::string_view hint, const GuideReport& report) {
    return (state.running && GuideRun::report(*state.running, hint, report)) || TriggerGuideM::stepUpdate(hint, report);
}

void GameGuideM::stopGuide() {
    Guide* ended = std::exchange(state.running, nullptr);
    if (!ended) return;
    const bool nameless = ended->Step == setName && PlayerM::getName().empty();
    if (!nameless) markDone(*ended);
    GuideRun::end();
    const bool leadsOn = judgeHaveGuide(Step(ended->Step + 1));
    if (!leadsOn) NotificationCenter::postEvent(FuncGuideTask{.bfuncOpen = TaskM::judgeFuncGudie(false).enable});
}

void GameGuideM::setOperationEnd(Step guideStep) {
    if (!state.running && judgeHaveGuide(guideStep)) markDone(state.guideList.at(guideStep));
}

void GameGuideM::teamLvUpGuide(int sceneType) {
    stopGuide();
    GuideRun::showCity();
    if (sceneType == 0)
        NotificationCenter::postEvent(CreateGuide{});
    else
        SceneM::run("mainScene");
}

bool GameGuideM::judgeHaveGuide(Step guideStep) {
    const auto guide = state.guideList.find(guideStep);
    return guide != state.guideList.end() && guide->second.Completeness != Guide::Done &&
           guide->second.StepLevel <= PlayerM::getPlayLevel();
}

bool GameGuideM::alreadyOpen() {
    return state.running != nullptr;
}

bool GameGuideM::funcDisable() {
    // The main city tells what is due when it is shown.
    return !game::LoadComplete || GuideRun::running();
}
