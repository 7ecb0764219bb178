#include "formation/EmbattleM.h"

#include "dialogs/UISystemTips.h"
#include "formation/DMEmbattle.h"
#include "formation/RuneRequests.h"
#include "framework/NotificationCenter.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

struct State {
    std::vector<std::pair<Ref<Owner>, EmbType>> screens;  // in the order in which they have opened
};
State state;
Owner started;

void onOpened(const Reply& reply) {
    EmbattleM::lineupOpened(EmbType::Normal, reply);
    NotificationCenter::postEvent(RefreshAreanData{reply.data});
}

void onSaved(const Reply& reply) {
    EmbattleM::lineupSaved();
    NotificationCenter::postEvent(RefreshAreanData{reply.data});
    NotificationCenter::postEvent(RefreshBossFightPlayersData{reply.data});
}

/// The screen that sent a line-up may have closed since, so that only a tip can tell of it.
void onConnectedAgain() {
    if (DMEmbattle::unanswered()) UISystemTips::SystemTips("current_emb_fail");
}

const NetController::Handlers kHandlers{{msgid_P_OPSEMBTAB_ACK, onOpened},
                                        {msgid_P_EMBATTLE_ACK, onSaved, EmbattleM::lineupRefused}};

}  // namespace

const EmbRequests& requestsOf(EmbType type) {
    static constexpr EmbRequests kNormal{msgid_P_OPSEMBTAB_REQ, msgid_P_EMBATTLE_REQ, msgid_P_OPRUNEEDIT_REQ,
                                         msgid_P_OPRUNELODING_REQ},
        kTower{msgid_P_HEROSELTOWER_REQ, msgid_P_FMT_HERO_TOWER_REQ, msgid_P_OPTOWER_RUNEEDIT_REQ,
               msgid_P_OPTOWER_RUNELODING_REQ},
        kSoulTree{msgid_P_OPYGOD_SEMBTAB_REQ, msgid_P_OPYGOD_PUTSEMBTAB_REQ, msgid_P_OPYGOD_RUNEEDIT_REQ,
                  msgid_P_OPYGOD_RUNELODING_REQ};
    return type == EmbType::Tower ? kTower : type == EmbType::SoulTree ? kSoulTree : kNormal;
}

void EmbattleM::init() {
    state = {};
    DMEmbattle::unanswered();  // whatever the last player sent
    NetController::registerMsg(started, kHandlers);
    NotificationCenter::listen<NetConnectEvent>(started, onConnectedAgain);
}

void EmbattleM::cleanup() {
    started.endAll();
}

void EmbattleM::setHeroType(Owner& screen, EmbType type) {
    state.screens.emplace_back(screen, type);
}

EmbType EmbattleM::getHeroType() {
    std::erase_if(state.screens, [](const auto& one) { return !one.first; });  // those that have closed
    return state.screens.empty() ? EmbType::Normal : state.screens.back().second;
}

void EmbattleM::lineupOpened(EmbType type, const Reply& reply) {
    if (DMEmbattle::InitData(type, reply.data)) return NotificationCenter::postEvent(EmbUpdatePanel{});
    NotificationCenter::postEvent(UpDateEnRuneBtn{.type = type});
}

void EmbattleM::lineupSaved() {
    const auto sender = DMEmbattle::saved();
    if (sender == DMEmbattle::Plane::Formation) NotificationCenter::postEvent(EmbClosePlane{});
    if (sender == DMEmbattle::Plane::HeroPool) NotificationCenter::postEvent(EmbSelPlane{});
}

void EmbattleM::lineupRefused(const Reply& reply) {
    DMEmbattle::refused();
    NetController::refused(reply);
}
