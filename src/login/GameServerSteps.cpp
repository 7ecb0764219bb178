#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/AccountMemory.h"
#include "login/LogIn.h"
#include "login/LoginCellReq.h"
#include "login/LoginCycle.h"
#include "login/ServerM.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/Me.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "store/AppCall.h"
#include "store/Native.h"

using Step = LogIn::Step;

namespace {

constexpr int kFirstCaptain = 7;
constexpr const char* kNotifyID = "456";

/// True while one of these steps waits for its reply. A reply that comes later must be ignored.
bool awaits(std::initializer_list<Step> steps) {
    return LoginCycle::isOngoing() && std::ranges::find(steps, logIn().session.stateType) != steps.end();
}

void refuse(const Reply& reply) {
    NetController::refused(reply);
    steps::refused();
}

}  // namespace

void steps::severLogin() {
    logIn().session.stateType = Step::SeverLogin;
    const ServerEntry* server = ServerM::CullTouchServer();
    // Without an address, `connectServer` would connect to the server of the log-in before.
    if (server && !server->server_ip.empty())
        return NetController::connectServer(server->server_ip, server->server_port);
    fail();
    LoginCellReq::askToRetry(punctuated(getTips("link_fail_retry"), '?'));
}

void LoginRequestM::connected() {
    if (awaits({Step::SeverLogin})) return LoginCycle::cycleConnection();
    if (!LoginCycle::isOngoing()) SceneM::destroyNetLayer();
}

void steps::getPlayerLst() {
    LogIn::Session& session = logIn().session;
    session.stateType = Step::GetPlayerLst;
    // Without the sign-on id anybody could ask for the players of this account.
    LoginCellReq::serverRequest(msgid_P_GET_PLAYER_LST_REQ,
                                {{"UserID", session.AccountId}, {"SID", session.Sid}, {"TransID", 0}},
                                getTips("loginplayerlisttip"));
}

namespace {

void onPlayerLst(const Reply& reply) {
    if (!awaits({Step::GetPlayerLst})) return;
    if (reply.data.has("PlayerLst")) {
        const Value players = logIn().session.players = reply["PlayerLst"];
        LoginCycle::cycleNext({players.empty() ? steps::sendNewEntergs : steps::sendEntergs});
    }
    LoginCycle::cycleConnection();
}

void onPlayerLstRefused(const Reply& reply) {
    if (awaits({Step::GetPlayerLst})) refuse(reply);
}

}  // namespace

Value LoginRequestM::entry() {
    const LogIn::Session& session = logIn().session;
    const DeviceFacts device = native::side().device();
    return {{"ZoneID", LoginRequestM::getServerId()},
            {"DeviceID", device.DeviceID},
            {"Idfa", device.IDFA},
            {"OSVersion", device.OSVersion},
            {"Phonetype", device.DeviceType},
            {"Imei", device.IMEI},
            {"ChannelID", config::CHANNEL_ID},
            {"ChannelName", config::CHANNEL_NAME},
            {"ServerName", ServerM::getCurServerName()},
            {"NotifyID", kNotifyID},
            {"UserID", session.AccountId},
            {"SID", session.Sid},
            {"DispName", ""},
            {"byDeviceFirstFlag", session.deviceFirstFlag},
            {"byDeviceEnFlag", session.deviceEnFlags}};
}

void steps::sendNewEntergs() {
    logIn().session.stateType = Step::SendNewEntergs;
    LoginCellReq::serverRequest(msgid_P_ENTERGS_REQ,
                                LoginRequestM::entry().set("PlayerID", 0).set("MHero", kFirstCaptain),
                                getTips("loginacountin"));
}

void steps::sendEntergs() {
    logIn().session.stateType = Step::SendEntergs;
    LoginCellReq::serverRequest(msgid_P_ENTERGS_REQ,
                                LoginRequestM::entry().set("PlayerID", logIn().session.players[0]["PlayerID"]),
                                getTips("loginoldacountin"));
}

namespace {

void remember(const UserAccount& account) {
    // A store's customers have no password, so they don't take a place among the accounts that do.
    if (config::OPEN_LOCAL_lOGIN) return LoginRequestM::saveAccount(account);
    AccountMemory::saveStoreName(account.UserName);
}

void toDealWithLogin(const Value& entered) {
    Me::init(entered);
    remember(logIn().session.account);
    UISystemTips::ChangeDlgState(false);
    if (PlayerM::getName().empty() && config::INTRANET != 1) return GameGuideM::firstBattle();
    if (!game::LoadComplete) return SceneM::run("mainScene");
    NetController::above().clearAllScene();
    SceneM::returnMainCCSUI();
}

void finishReconnection() {
    if (!std::exchange(logIn().bBreakLine, false)) return;
    GameM::setAgain(true);
    GameM::InitGlobalMsg();
    NotificationCenter::postEvent(CloseallTip{});
    NetController::sendMsg(msgid_P_LOAD_REQ, {{"LoadType", 2}}, false);
}

void onEntered(const Reply& reply) {
    if (!awaits({Step::SendNewEntergs, Step::SendEntergs})) return;
    if (!config::OPEN_LOCAL_lOGIN) native::side().loginStatus(reply.errCode());
    const bool created = logIn().session.stateType == Step::SendNewEntergs;
    toDealWithLogin(reply.data);
    if (created) AppCall::submitExtraData_CreatePlayer();
    AppCall::submitExtraData_EnterGame();
    if (!config::OPEN_LOCAL_lOGIN) AppCall::td_SetAccount();
    LoginCycle::cycleConnection();
    logIn().session.stateType = Step::InTheGame;
    AppCall::td_PageAction("PName_Login", "StartLoad1");
    finishReconnection();
}

void onEntryRefused(const Reply& reply) {
    if (!awaits({Step::SendNewEntergs, Step::SendEntergs})) return;
    if (!config::OPEN_LOCAL_lOGIN) native::side().loginStatus(reply.errCode());
    refuse(reply);
}

const NetController::Handlers kHandlers{{msgid_P_GET_PLAYER_LST_ACK, onPlayerLst, onPlayerLstRefused},
                                        {msgid_P_ENTERGS_ACK, onEntered, onEntryRefused}};

}  // namespace

void steps::handleReplies(Owner& owner) {
    NetController::registerMsg(owner, kHandlers);
}
