#include "player/PlayerM.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "framework/Reply.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/Me.h"
#include "store/AppCall.h"

#include <climits>

namespace {

struct State {
    Player player;
    int refreshCD = 0;   // seconds in which a point of stamina comes back
    int missed = 0;      // points that didn't grow since the server told of them, because there was no room
    double counted = 0;  // the second up to which stamina has grown
    bool levelChange = false;
    int rechargeState = PlayerM::ClaimedOrUnknown;
    PlayerM::CityRotation rotation;
    std::string building;
    std::string askedName;  // until the server answers
    int askedCaptain = 0;   // whose portrait was asked for, until the server answers; 0 for none
};
State state;
Owner started;

void regenerate() {
    Player& player = state.player;
    if (--player.phyStrengthCountDown > 0) return;
    player.phyStrengthCountDown = state.refreshCD;
    ++(player.phyStrength < player.maxPhyStrength ? player.phyStrength : state.missed);
    PlayerM::notifyPanelUpdate();
}

/// Counts the clock's seconds: the game's own time goes slower or faster in fights, but stamina doesn't.
void countSeconds() {
    for (; state.counted + 1 <= timing::now(); state.counted += 1) regenerate();
}

void take(int& known, const Value& told) {
    known = told.amount(known);
}
/// Coins and diamonds may be more than anything else.
void takeMoney(int& known, const Value& told) {
    known = told.within(0, INT_MAX, known);
}

void readLevel() {
    state.player.maxPhyStrength = DB::getTable("heroupgradeprop")[state.player.level]["MaxPhyStrength"].integer();
}

void readPlayer(const Value& entered) {
    Player& player = state.player;
    player.level = entered["Level"].amount();
    player.exp = entered["Exp"].amount();
    takeMoney(player.coin, entered["Coin"]);
    takeMoney(player.gold, entered["Gold"]);
    player.power = entered["Power"].amount();
    player.vipLv = entered["VipLevel"].amount();
    player.captain = entered["MHero"].integer();
    player.dispName = entered["DispName"].text();
    // The id becomes part of a file's name, so the server may send nothing but a number.
    config::PLAYERID = std::to_string(entered["PlayerID"].whole());
    PlayerM::setPhyStrength(entered["PSIf"]);
    readLevel();
}

void askForFirstRecharge() {
    NetController::sendMsg(msgid_P_OPFIRSTRECHARGETASK_REQ, {{"Ext", 0}}, false);
}

/// A purchase, which is told by level 0, brings diamonds and VIP levels only.
void onPurchase(const Reply& reply) {
    PlayerM::setGold(reply["CurGold"]);
    PlayerM::setVipLv(reply["VipLevel"]);
    NotificationCenter::postEvent(UpdateRoleInfo{});
    NotificationCenter::postEvent(OnRechargeSuccess{});
    askForFirstRecharge();
}

void onRecharge(const Reply& reply) {
    if (reply["Level"].integer() == 0) return onPurchase(reply);
    PlayerM::setExp(reply["Exp"]);
    PlayerM::setCurPower(reply["Power"]);
    PlayerM::setVipLv(reply["VipLevel"]);
    PlayerM::setPlayLevel(reply["Level"]);
    PlayerM::takeTotals(reply.data);
    PlayerM::notifyPanelUpdate();
}

void onFirstRecharge(const Reply& reply) {
    take(state.rechargeState, reply["TaskInfo"][0]["TState"]);
    NotificationCenter::postEvent(UpdateFristRecharge{state.rechargeState});
}

void onNameRefused(const Reply& reply) {
    PlayerM::takeNameAnswer(reply);
    NetController::refused(reply);
}

void onCaptain(const Reply&) {
    if (const int captain = std::exchange(state.askedCaptain, 0)) PlayerM::setCaptainID(captain);
}

void onCaptainRefused(const Reply& reply) {
    state.askedCaptain = 0;
    NetController::refused(reply);
}

const NetController::Handlers kHandlers{{msgid_P_RECHARGE_NTF, onRecharge},
                                        {msgid_P_SET_DSPNAME_ACK, PlayerM::takeNameAnswer, onNameRefused},
                                        {msgid_P_RESET_HEADIMG_ACK, onCaptain, onCaptainRefused},
                                        {msgid_P_OPFIRSTRECHARGETASK_ACK, onFirstRecharge, NetController::ignored}};

}  // namespace

void PlayerM::init(const Value& entered) {
    state = {};
    state.refreshCD = DB::getTable("commonprop")[1]["PhyStrengthRefreshCD"].integer();
    readPlayer(entered);
    NotificationCenter::postEvent(UpdateRoleInfo{});
    AppCall::td_PageAction("PName_Login",
                           fmt::format("Login,coin:{},gold:{},vip:{}", getCoin(), getGold(), getVipLv()));

    state.counted = timing::now();
    timers::everyFrame(started, [](double) { countSeconds(); });
    NetController::registerMsg(started, kHandlers);
    // When the answer got lost, the portrait is asked for once more. The new answer tells whether the player has it.
    NotificationCenter::listen<ResumedEvent>(started, [] {
        if (state.askedCaptain != 0) PlayerM::askForCaptain(state.askedCaptain);
    });
    askForFirstRecharge();
}

void PlayerM::cleanup() {
    started.endAll();
}

Player& PlayerM::getBaseData() {
    return state.player;
}
std::string PlayerM::getPlayerId() {
    return config::PLAYERID;
}

void PlayerM::notifyPanelUpdate() {
    NotificationCenter::postEvent(UpdateRoleInfo{});
    NotificationCenter::postEvent(OnUpdatePlayerInfo{});
}

void PlayerM::takeTotals(const Value& reply) {
    const Player before = state.player;
    takeMoney(state.player.coin, reply["CurCoin"]);
    takeMoney(state.player.gold, reply["CurGold"]);
    take(state.player.skillP, reply["CurSkillP"]);
    take(state.player.power, reply["CurPower"]);
    setPhyStrength(reply["PSIf"]);
    if (state.player != before) notifyPanelUpdate();
}

void PlayerM::askForName(const std::string& name, const Value& price) {
    state.askedName = name;
    NetController::sendMsg(msgid_P_SET_DSPNAME_REQ, Value::object({{"DspName", name}}).set("ChgFlag", price));
}

void PlayerM::takeNameAnswer(const Reply& reply) {
    if (reply.ok()) setName(getAskedName());
    state.askedName.clear();
    notifyPanelUpdate();
}

void PlayerM::askForCaptain(int heroKind) {
    state.askedCaptain = heroKind;
    NetController::sendMsg(msgid_P_RESET_HEADIMG_REQ, Value::object({{"Ext", 0}, {"HeroId", heroKind}}));
}

void PlayerM::setCoin(const Value& total) {
    takeMoney(state.player.coin, total);
    notifyPanelUpdate();
}
void PlayerM::setGold(const Value& total) {
    takeMoney(state.player.gold, total);
    notifyPanelUpdate();
}

void PlayerM::setPlayLevel(const Value& told) {
    const int level = told.amount();
    if (level <= 0 || level == state.player.level) return;
    state.player.level = level;
    readLevel();
    state.levelChange = true;
    notifyPanelUpdate();
    NetController::askAgain();
    AppCall::submitExtraData_LevelUp();
    if (!config::OPEN_LOCAL_lOGIN) AppCall::td_SetLevel();
}

void PlayerM::setCurPower(const Value& power) {
    const int before = state.player.power;
    take(state.player.power, power);
    if (state.player.power != before) notifyPanelUpdate();
}

void PlayerM::setCaptainID(int heroKind) {
    state.player.captain = heroKind;
    NotificationCenter::postEvent(UpdateRoleInfo{});
    NotificationCenter::postEvent(UpdateCaptain{});
}

void PlayerM::setName(const std::string& name) {
    state.player.dispName = name;
}
void PlayerM::setVipLv(const Value& level) {
    const int before = state.player.vipLv;
    take(state.player.vipLv, level);
    if (state.player.vipLv != before) NetController::askAgain();
}
void PlayerM::setSkillp(const Value& points) {
    take(state.player.skillP, points);
}
void PlayerM::setExp(const Value& exp) {
    take(state.player.exp, exp);
}

void PlayerM::setPhyStrength(const Value& block) {
    if (!block.isObject()) return;
    take(state.player.phyStrength, block["CurPS"]);
    state.missed = 0;
    take(state.player.phyStrengthCountDown, block["PRCD"]);
}
void PlayerM::growMissedStamina() {
    Player& player = state.player;
    const int room = std::max(player.maxPhyStrength - player.phyStrength, 0);
    player.phyStrength += std::min(std::exchange(state.missed, 0), room);
}
void PlayerM::setPhyStrengthValue(const Value& points) {
    take(state.player.phyStrength, points);
}

std::string PlayerM::getName() {
    return state.player.dispName;
}
std::string PlayerM::getAskedName() {
    return state.askedName.empty() ? getName() : state.askedName;
}
int PlayerM::getVipLv() {
    return state.player.vipLv;
}
int PlayerM::getCoin() {
    return state.player.coin;
}
int PlayerM::getGold() {
    return state.player.gold;
}
int PlayerM::getSkillp() {
    return state.player.skillP;
}
int PlayerM::getExp() {
    return state.player.exp;
}
int PlayerM::getPlayLevel() {
    return state.player.level;
}
int PlayerM::getCurPower() {
    return state.player.power;
}
int PlayerM::getCaptainID() {
    return state.player.captain;
}
int PlayerM::getCurPhyStrength() {
    return state.player.phyStrength;
}
int PlayerM::getMaxPhyStrength() {
    return state.player.maxPhyStrength;
}

int PlayerM::getUpNeedExp() {
    const Table& levels = DB::getTable("heroupgradeprop");
    const int level = state.player.level;
    if (level + 1 > levels.count()) return 0;
    return levels[level + 1]["PlayerExp"].integer() - levels[level]["PlayerExp"].integer();
}

int PlayerM::getNIID() {
    return Me::gameData()["NIID"].integer();
}

std::string PlayerM::getNumDsc(double number) {
    return number > 1000000 ? numberText(std::floor(number / 1000)) + "K" : numberText(number);
}
std::string PlayerM::getDispCoin() {
    return getNumDsc(getCoin());
}
std::string PlayerM::getDispGold() {
    return getNumDsc(getGold());
}

bool PlayerM::getLevelChange() {
    return state.levelChange;
}
void PlayerM::setLevelChange(bool changed) {
    state.levelChange = changed;
}

int PlayerM::getRechargeInfo() {
    return state.rechargeState;
}
void PlayerM::setRechargeInfo(int recharge) {
    state.rechargeState = recharge;
}

PlayerM::CityRotation PlayerM::getPos() {
    return state.rotation;
}
void PlayerM::setPos(CityRotation rotation) {
    state.rotation = rotation;
}
std::string PlayerM::getBuilding() {
    return state.building;
}
void PlayerM::setBuilding(const std::string& menuId) {
    state.building = menuId;
}
