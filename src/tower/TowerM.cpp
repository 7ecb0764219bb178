#include "tower/TowerM.h"

#include "battle/BattleM.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/UIEmbattleController.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "heroes/DMRole.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

namespace {

constexpr int kMostDrops = 6;

struct Team {
    std::string name{};
    int level = 0;
    std::int64_t power = 0;  // a sum of numbers that may be as large as the server likes
    std::vector<TowerHeroEntry> heroes{};
    std::vector<RuneRecord> runes{};
};

struct State {
    int floor = 0;
    bool topWon = false, chestClosed = false;
    int rewardCoins = 0;
    std::vector<int> rewardItems;
    int resets = 0, resetGold = 0;
    std::optional<int> purchaseGold;
    Team own, guards;
};
State state;
Owner started;

// ---- The player's team

/// Takes over the team for the tower. Those who fell keep no place, and count for nothing.
void takeTeam(const Value& reply, const char* list = "MycInfo", const char* length = "MycNum") {
    state.own.heroes.clear();
    state.own.power = 0;
    for (const EmbHeroRecord& hero : readList<EmbHeroRecord>(reply, list, length)) {
        if (!hero.fights()) continue;
        state.own.heroes.push_back({hero.id, hero.level, hero.star, hero.color, hero.fomtIdx});
        state.own.power += hero.power;
    }
}

/// The heroes have come. What became of them in the tower comes with the next reply.
void onHeroes(const Reply& reply) {
    takeTeam(reply.data, "HeroLst", "HeroNum");
    state.own.runes = RuneRecord::readLoaded(reply.data);
    if (DMEmbattle::InitData(EmbType::Tower, reply.data)) return NetController::sendMsg(msgid_P_OP_PREPARE_BATTLE_REQ);
    NotificationCenter::postEvent(UpDateEnRuneBtn{.type = EmbType::Tower});
    NotificationCenter::postEvent(ReLoadFight{});
}

void onTeam(const Reply& reply) {
    DMEmbattle::InitTowerData(reply.data);
    takeTeam(reply.data);
    NotificationCenter::postEvent(EmbUpdatePanel{});
}

void onSaved(const Reply& reply) {
    takeTeam(reply.data);
    NotificationCenter::postEvent(ReLoadFight{});
    EmbattleM::lineupSaved();
}

void onRuneEditor(const Reply& reply) {
    RuneM::openEditor(EmbType::Tower, reply);
}

void onRunesLoaded(const Reply& reply) {
    const auto runes = RuneM::runesLoaded(reply);
    if (!runes) return;
    state.own.runes = *runes;
    NotificationCenter::postEvent(UpdateTowerRune{.RuneLst = runes});
    NotificationCenter::postEvent(ReLoadFight{});
}

void askForTeam() {
    NetController::sendMsg(msgid_P_HEROSELTOWER_REQ, {{"Ext", 0}}, false);
}

/// The player may have changed his heroes or his rune trees on another screen over the tower. The formation screen asks
/// for the team itself while it is open.
void renewTeam() {
    if (!SceneM::isOpen<UIEmbattleController>()) askForTeam();
}

// ---- The floors

void takeGuards(const Value& floor) {
    state.guards = {floor["DispName"].text(), floor["Level"].amount(), floor["Power"].amount()};
    for (const Value& hero : floor["FormtHero"].items())
        if (hero["ID"].integer() != 0)
            state.guards.heroes.push_back({hero["ID"].integer(), hero["Level"].amount(),
                                           hero["Star"].within(0, HeroM::kMostStars), hero["Color"].amount(),
                                           hero["FmtIdx"].integer()});
    state.guards.runes = RuneRecord::readAll(floor["RuneList"]);
}

/// The highest floor gives what is fit for the team's level, and each one below it what is fit for a level less.
void LoadRewardByFloor() {
    const int level = PlayerM::getPlayLevel() - (TowerM::getMaxTowerNum() - state.floor);
    const Value& row = DB::getTable("towerencprop").find("Idx", level);
    state.rewardCoins = row["Item1Num"].integer();
    state.rewardItems.clear();
    for (int slot = 1; slot <= kMostDrops; ++slot)
        if (const int item = row[fmt::format("ItemProp{}", slot)].integer()) state.rewardItems.push_back(item);
}

/// Begins at a floor, as the server tells it when the tower opens or was reset.
void begin(int floor, const Reply& reply) {
    state.floor = std::clamp(floor, 1, TowerM::getMaxTowerNum());
    state.resets = reply["CanRNum"].amount();
    state.chestClosed = reply["HasBox"].integer() == 1;
    state.topWon = reply["HMaxC"].integer() == 1;
    takeGuards(reply["CurTIF"]);
    LoadRewardByFloor();
    NetController::tell(reply);
}

void onOpened(const Reply& reply) {
    takeTeam(reply.data);
    state.own.runes = RuneRecord::readAll(reply["MyRuneList"]);
    begin(reply["CurTIF"]["CurID"].integer(), reply);
}

void onChestOpened(const Reply& reply) {
    EncourageM::createEncourage(reply["EncInfo"]);
    NetController::tell(reply);
}

void onChestRefused(const Reply& reply) {
    NetController::refused(reply);
    if (reply.errCode() == errcode::tower_box_received) NotificationCenter::postEvent(TowerChestGone{});
}

void onFought(const Reply& reply) {
    EncourageM::createEncourage(reply["EncInfo"]);
    if (BattleM::begin(reply)) state.floor = reply["CurTIF"]["CurID"].integer();
}

// ---- Resets

void judgeMoney(const Reply& reply) {
    PopWinM::JudgeMoney(reply.errCode());
}

void onResetPrice(const Reply& reply) {
    state.resetGold = std::max(reply["GoldNum"].integer(), 0);
    NetController::tell(reply);
}

/// Whoever fell can fight again. A reply that doesn't tell who fights now leaves the team as it was.
void onReset(const Reply& reply) {
    if (reply.data.has("MycInfo")) takeTeam(reply.data);
    begin(1, reply);
}

void onPurchasePrice(const Reply& reply) {
    state.purchaseGold = std::max(reply["NGold"].integer(), 0);
    NetController::tell(reply);
}

void onResetBought(const Reply& reply) {
    state.resets = std::max(reply["GNum"].integer(), 0);
    NetController::tell(reply);
}

// The defeat screen leads to the line-up and its runes, too, and a fight may begin from the battle scene, so these last
// as long as the log-in.
const NetController::Handlers kHandlers{{msgid_P_HEROSELTOWER_ACK, onHeroes},
                                        {msgid_P_OP_PREPARE_BATTLE_ACK, onTeam},
                                        {msgid_P_FMT_HERO_TOWER_ACK, onSaved, EmbattleM::lineupRefused},
                                        {msgid_P_OPTOWER_RUNEEDIT_ACK, onRuneEditor},
                                        {msgid_P_OPTOWER_RUNELODING_ACK, onRunesLoaded, RuneM::loadingRefused},
                                        {msgid_P_OPBOXPROP_ACK, onChestOpened, onChestRefused},
                                        {msgid_P_CLIMBTOWER_ACK, onFought}};
const NetController::Handlers kWhileOpen{{msgid_P_OPTOWER_ACK, onOpened},
                                         {msgid_P_OPRESETTOWER_ACK, onResetPrice, judgeMoney},
                                         {msgid_P_RESETTOWER_ACK, onReset, judgeMoney},
                                         {msgid_P_BUYRESET_TIPS_ACK, onPurchasePrice},
                                         {msgid_P_BUYRESET_ACK, onResetBought, judgeMoney}};

}  // namespace

void TowerM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void TowerM::cleanup() {
    started.endAll();
}

void TowerM::registerMsg(Owner& screen) {
    NetController::registerMsg(screen, kWhileOpen);
    NotificationCenter::listen<UpLvRune>(screen, renewTeam);
    NotificationCenter::listen<ResetRune>(screen, renewTeam);
    NotificationCenter::listen<HeroesChanged>(screen, renewTeam);
    NotificationCenter::listen<ExitGUI>(screen, renewTeam);
    // The normal line-up fights here as long as the tower has none of its own.
    NotificationCenter::listen<RefreshBossFightPlayersData>(screen, askForTeam);
}

int TowerM::getMaxTowerNum() {
    return DB::getTable("towerbaseprop")[1]["MaxTowerNum"].integer();
}
int TowerM::getCurFloor() {
    return state.floor;
}
bool TowerM::getTopFloorWin() {
    return state.topWon;
}
bool TowerM::getOpenBox() {
    return state.chestClosed;
}
void TowerM::setOpenBox(bool closed) {
    state.chestClosed = closed;
}
bool TowerM::getBoxInfoByIdx(int floor) {
    return !DB::getTable("towerboxbaseprop").find("Idx", floor).isNothing();
}

int TowerM::getRewardCoin() {
    return state.rewardCoins;
}
const std::vector<int>& TowerM::getRewardItems() {
    return state.rewardItems;
}

int TowerM::getResetNum() {
    return state.resets;
}
int TowerM::getGoldReset() {
    return state.resetGold;
}
std::optional<int> TowerM::getBuyNumMoney() {
    return state.purchaseGold;
}

const std::vector<TowerHeroEntry>& TowerM::getMFHeroList() {
    return state.own.heroes;
}
const std::vector<RuneRecord>& TowerM::getMyRuneList() {
    return state.own.runes;
}
int TowerM::getFightValue() {
    std::int64_t power = state.own.power;
    for (const RuneRecord& rune : state.own.runes) power += rune.power;
    return static_cast<int>(std::clamp<std::int64_t>(power, 0, INT32_MAX));
}

std::string TowerM::getEnDispName() {
    return state.guards.name;
}
int TowerM::getEnLv() {
    return state.guards.level;
}
int TowerM::getEnPower() {
    return static_cast<int>(state.guards.power);
}
const std::vector<TowerHeroEntry>& TowerM::getEFHeroList() {
    return state.guards.heroes;
}
const std::vector<RuneRecord>& TowerM::getEnRuneList() {
    return state.guards.runes;
}
