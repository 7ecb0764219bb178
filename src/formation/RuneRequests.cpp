#include "formation/RuneRequests.h"

#include "dialogs/UISystemTips.h"
#include "formation/DMRune.h"
#include "formation/DMRuneTree.h"
#include "formation/UIRunSelController.h"
#include "formation/UIRunTreeController.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

namespace {

struct State {
    bool isTreeAwaited = false;
    // What the player has asked for last. The replies don't name it.
    int levelledUp = 0;
    RuneSeries reset = RuneSeries::Fire;
};
State state;
Owner started;

void onEditor(const Reply& reply) {
    const Ref<UIRunSelController> screen = RuneM::openEditor(EmbType::Normal, reply);
    // The guide points at one rune, so the list must not move under it.
    GameGuideM::stepUpdate("RuneLoadout", {.StartFunc = [screen] {
                               if (screen) screen->runeListTouchEnabled(false);
                           }});
}

void onLoaded(const Reply& reply) {
    if (const auto runes = RuneM::runesLoaded(reply)) NotificationCenter::postEvent(UpdateArenaRune{*runes});
}

void onTree(const Reply& reply) {
    DMRuneTree::InitData(reply.data);
    NetController::tell(reply);
    // After a lost connection the reply can come a second time, when the player may have closed the trees again.
    if (std::exchange(state.isTreeAwaited, false)) SceneM::openAnew<UIRunTreeController>();
    NotificationCenter::postEvent(UpDateRuneValue{reply["RuneExp"].amount()});
}

/// The player's own power stays as it is: the server tells it with the next total.
void onLevelUp(const Reply& reply) {
    if (const int power = reply["PlayerPower"].amount(); power != PlayerM::getCurPower()) {
        NotificationCenter::postEvent(UpDateEnRuneBtn{.PlayerPower = power});
        NotificationCenter::postEvent(UpdateTowerRune{.PlayerPower = power});
    }
    DMRuneTree::levelUp(state.levelledUp);
    NotificationCenter::postEvent(UpLvRune{state.levelledUp});
    NotificationCenter::postEvent(UpDateRuneValue{reply["RuneExp"].amount()});
}

void onReset(const Reply& reply) {
    if (reply["ReSult"].integer() == 0) {
        DMRuneTree::reset(state.reset);
        NotificationCenter::postEvent(ResetRune{state.reset});
        // Whoever shows loaded runes draws them anew.
        NotificationCenter::postEvent(UpDateEnRuneBtn{});
        NotificationCenter::postEvent(UpdateTowerRune{});
    }
    NotificationCenter::postEvent(UpDateRuneValue{reply["PowerNum"].amount()});
}

void onResetRefused(const Reply& reply) {
    const char* leadIn = reply.errCode() == errcode::gold_not_enough ? "you_gem_not_reset" : "you_gold_not_reset";
    PopWinM::JudgeMoney(reply.errCode(), getTips(leadIn));
}

const NetController::Handlers kHandlers{{msgid_P_OPRUNEEDIT_ACK, onEditor},
                                        {msgid_P_OPRUNELODING_ACK, onLoaded, RuneM::loadingRefused},
                                        {msgid_P_OPRUNESEL_ACK, onTree},
                                        {msgid_P_OPRUNELEVELUP_ACK, onLevelUp},
                                        {msgid_P_OPRUNERESET_ACK, onReset, onResetRefused}};

}  // namespace

void RuneM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void RuneM::cleanup() {
    started.endAll();
}

void RuneM::reqTree() {
    state.isTreeAwaited = true;
    NetController::sendMsg(msgid_P_OPRUNESEL_REQ, Value::object({}));
}

void RuneM::reqLevelUp(int runeId) {
    state.levelledUp = runeId;
    NetController::sendMsg(msgid_P_OPRUNELEVELUP_REQ, {{"RuneID", runeId}});
}

void RuneM::reqReset(RuneSeries series) {
    state.reset = series;
    NetController::sendMsg(msgid_P_OPRUNERESET_REQ, {{"RuneQueueID", series}});
}

UIRunSelController* RuneM::openEditor(EmbType type, const Reply& reply) {
    if (SceneM::isOpen<UIRunSelController>() && DMRune::getType() == type) return nullptr;
    DMRune::InitData(type, reply.data);
    return SceneM::openAnew<UIRunSelController>();
}

std::optional<std::vector<RuneRecord>> RuneM::runesLoaded(const Reply& reply) {
    if (const int result = reply["Result"].integer()) {
        DMRune::refused();
        UISystemTips::SystemTips(result);
        return {};
    }
    const std::vector<RuneRecord> runes = DMRune::getPlayerLst();
    NotificationCenter::postEvent(UpDateEnRuneBtn{.type = DMRune::getType(), .RuneLst = runes});
    if (SceneM::isOpen<UIRunSelController>()) UIRunSelController::closePanel();
    return runes;
}

void RuneM::loadingRefused(const Reply& reply) {
    DMRune::refused();
    NetController::refused(reply);
}
