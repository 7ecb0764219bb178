#include "soultree/YGodM.h"

#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "framework/NotificationCenter.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

Owner started;

void onOpened(const Reply& reply) {
    EmbattleM::lineupOpened(EmbType::SoulTree, reply);
}

void onSaved(const Reply&) {
    NotificationCenter::postEvent(ReLoadFight{});
    EmbattleM::lineupSaved();
}

void onRuneEditor(const Reply& reply) {
    RuneM::openEditor(EmbType::SoulTree, reply);
}

const NetController::Handlers kHandlers{{msgid_P_OPYGOD_SEMBTAB_ACK, onOpened},
                                        {msgid_P_OPYGOD_PUTSEMBTAB_ACK, onSaved, EmbattleM::lineupRefused},
                                        {msgid_P_OPYGOD_RUNEEDIT_ACK, onRuneEditor},
                                        {msgid_P_OPYGOD_RUNELODING_ACK, RuneM::runesLoaded, RuneM::loadingRefused}};

}  // namespace

void YGodM::init() {
    NetController::registerMsg(started, kHandlers);
}

void YGodM::cleanup() {
    started.endAll();
}
