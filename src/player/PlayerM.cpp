#include "player/PlayerM.h"

#include "base/Ids.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "framework/Reply.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/Me.h"
#include "store/AppCall.h"

namespace {

struct State {
    Player player;
    int refreshCD = 0, maxPhyStrength = 0, phyStrengthCountDown = 0;
    bool levelChange = false;
    int rechargeState = PlayerM::ClaimedOrUnknown;
    PlayerM::CityRotation rotation;
    std::string building;
};
State state;

const int kListener = getNextID();

// Stays for the whole run, whoever logs in.
struct Regeneration {
    Owner owner;
    Handle timer;
};
Regeneration& regeneration() {
    static Regeneration one;
    return one;
}

void regenerate() {
    if (--state.phyStrengthCountDown > 0) return;
    state.phyStrengthCountDown = state.refreshCD;
    if (state.player.phyStrength < state.maxPhyStrength) ++state.player.phyStrength;
    PlayerM::notifyPanelUpdate();
}

void readLevel() {
    state.maxPhyStrength = DB::getTable("heroupgradeprop")[state.player.level]["MaxPhyStrength"].integer();
}

void readPlayer(const Value& entered) {
    Player& player = state.player;
    player.level = entered["Level"].integer();
    player.exp = entered["Exp"].integer();
    player.coin = entered["Coin"].integer();
    player.gold = entered["Gold"].integer();
    player.power = entered["Power"].integer();
    player.vipLv = entered["VipLevel"].integer();
    player.captain = entered["MHero"].integer();
    player.dispName = entered["DispName"].text();
    config::PLAYERID = entered["PlayerID"].text();
    PlayerM::setPhyStrength(entered["PSIf"]);
    readLevel();
}

void onRecharge(const Reply& reply) {
    if (!reply.ok()) return UISystemTips::SystemTips(reply.errCode());
    // A total that isn't told stays what it is.
    const auto total = [&reply](const char* name, int now) { return reply[name].integer(now); };
    const Player& player = state.player;
    const bool isPurchase = reply["Level"].integer() == 0;
    if (!isPurchase) PlayerM::setCoin(total("CurCoin", player.coin));
    PlayerM::setGold(total("CurGold", player.gold));
    PlayerM::setVipLv(total("VipLevel", player.vipLv));
    if (!isPurchase) {
        PlayerM::setExp(total("Exp", player.exp));
        PlayerM::setCurPower(total("Power", player.power));
        PlayerM::setPlayLevel(reply["Level"].integer());
        PlayerM::setPhyStrength(reply["PSIf"]);
    }
    NotificationCenter::postEvent(UpdateRoleInfo{});
    isPurchase ? NotificationCenter::postEvent(OnRechargeSuccess{})
               : NotificationCenter::postEvent(OnUpdatePlayerInfo{});
}

void onFirstRecharge(const Reply& reply) {
    NetController::unregisterMsg(msgid_P_OPFIRSTRECHARGETASK_ACK, kListener);
    if (!reply.ok()) return;
    state.rechargeState = reply["TaskInfo"][0]["TState"].integer(state.rechargeState);
    NotificationCenter::postEvent(UpdateFristRecharge{state.rechargeState});
}

const NetController::Handlers kHandlers{{msgid_P_RECHARGE_NTF, onRecharge},
                                        {msgid_P_OPFIRSTRECHARGETASK_ACK, onFirstRecharge}};

}  // namespace

void PlayerM::init(const Value& entered) {
    state = {};
    state.refreshCD = DB::getTable("commonprop")[1]["PhyStrengthRefreshCD"].integer();
    readPlayer(entered);
    NotificationCenter::postEvent(UpdateRoleInfo{});
    AppCall::td_PageAction("PName_Login",
                           fmt::format("Login,coin:{},gold:{},vip:{}", getCoin(), getGold(), getVipLv()));

    NetController::registerMsg(kHandlers);
    NetController::sendMsg(msgid_P_OPFIRSTRECHARGETASK_REQ, {{"Ext", 0}}, false);
}

void PlayerM::cleanup() {
    NetController::unregisterMsg(kHandlers);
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

void PlayerM::setCoin(int coin) {
    state.player.coin = coin;
    notifyPanelUpdate();
}
void PlayerM::setGold(int gold) {
    state.player.gold = gold;
    notifyPanelUpdate();
}

void PlayerM::setPlayLevel(int level) {
    if (level <= 0 || level == state.player.level) return;
    state.player.level = level;
    readLevel();
    state.levelChange = true;
    notifyPanelUpdate();
    AppCall::submitExtraData_LevelUp();
    if (!config::OPEN_LOCAL_lOGIN) AppCall::td_SetLevel();
}

void PlayerM::setCurPower(int power) {
    if (power == state.player.power) return;
    state.player.power = power;
    notifyPanelUpdate();
}

void PlayerM::setCaptainID(int heroKind) {
    state.player.captain = heroKind;
    NotificationCenter::postEvent(UpdateRoleInfo{});
    NotificationCenter::postEvent(UpdateCaptain{});
}

void PlayerM::setName(const std::string& name) {
    state.player.dispName = name;
}
void PlayerM::setVipLv(int level) {
    state.player.vipLv = level;
}
void PlayerM::setSkillp(int points) {
    state.player.skillP = points;
}
void PlayerM::setExp(int exp) {
    state.player.exp = exp;
}

void PlayerM::setPhyStrength(const Value& block) {
    if (!block.isObject()) return;
    state.player.phyStrength = block["CurPS"].integer();
    state.phyStrengthCountDown = block["PRCD"].integer();
    auto& [owner, timer] = regeneration();
    if (!timer.running()) timer = timers::every(owner, 1, regenerate);
}
void PlayerM::setPhyStrengthValue(int points) {
    state.player.phyStrength = points;
}

std::string PlayerM::getName() {
    return state.player.dispName;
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
    return state.maxPhyStrength;
}
int PlayerM::getPhyStrengthCountDown() {
    return state.phyStrengthCountDown;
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
