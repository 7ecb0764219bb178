#include "tower/TowerM.h"

#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "framework/NotificationCenter.h"
#include "menu/GameGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

namespace {

struct State {
    std::vector<EmbHeroRecord> heroes;
    std::vector<RuneRecord> runes;
};
State state;
Owner started;

void takeTeam(const Reply& reply) {
    state.heroes = readList<EmbHeroRecord>(reply.data, "MycInfo", "MycNum");
    std::erase_if(state.heroes, [](auto& hero) { return hero.fomtIdx == 0; });
}

/// The heroes have come. What became of them in the tower comes with the next reply.
void onHeroes(const Reply& reply) {
    state.runes = RuneRecord::readLoaded(reply.data);
    if (DMEmbattle::InitData(EmbType::Tower, reply.data)) return NetController::sendMsg(msgid_P_OP_PREPARE_BATTLE_REQ);
    NotificationCenter::postEvent(UpDateEnRuneBtn{.type = EmbType::Tower});
}

void onTeam(const Reply& reply) {
    GameGuideM::setDisEventsGuide(true);
    DMEmbattle::InitTowerData(reply.data);
    takeTeam(reply);
    NotificationCenter::postEvent(EmbUpdatePanel{});
}

void onOpenRefused(const Reply& reply) {
    GameGuideM::setDisEventsGuide(true);
    NetController::refused(reply);
}

void onSaved(const Reply& reply) {
    takeTeam(reply);
    PlayerM::takeTotals(reply.data);
    NotificationCenter::postEvent(ReLoadFight{});
    EmbattleM::lineupSaved();
}

void onRuneEditor(const Reply& reply) {
    RuneM::openEditor(EmbType::Tower, reply);
}

void onRunesLoaded(const Reply& reply) {
    const auto runes = RuneM::runesLoaded(reply);
    if (!runes) return;
    state.runes = *runes;
    NotificationCenter::postEvent(UpdateTowerRune{.RuneLst = runes});
    NotificationCenter::postEvent(ReLoadFight{});
}

// The defeat screen leads to the line-up and its runes, too, so these last as long as the log-in.
const NetController::Handlers kHandlers{{msgid_P_HEROSELTOWER_ACK, onHeroes, onOpenRefused},
                                        {msgid_P_OP_PREPARE_BATTLE_ACK, onTeam, onOpenRefused},
                                        {msgid_P_FMT_HERO_TOWER_ACK, onSaved, EmbattleM::lineupRefused},
                                        {msgid_P_OPTOWER_RUNEEDIT_ACK, onRuneEditor},
                                        {msgid_P_OPTOWER_RUNELODING_ACK, onRunesLoaded, RuneM::loadingRefused}};

}  // namespace

void TowerM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void TowerM::cleanup() {
    started.endAll();
}

const std::vector<EmbHeroRecord>& TowerM::getMFHeroList() {
    return state.heroes;
}

const std::vector<RuneRecord>& TowerM::getMyRuneList() {
    return state.runes;
}

int TowerM::getFightValue() {
    int power = 0;
    for (const EmbHeroRecord& hero : state.heroes) power += hero.power;
    for (const RuneRecord& rune : state.runes) power += rune.power;
    return power;
}
