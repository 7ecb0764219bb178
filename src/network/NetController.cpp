#include "network/NetController.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "engine/Touch.h"
#include "framework/Behavior.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/CQVNetModule.h"
#include "network/NetLayer.h"
#include "network/ResumedEvent.h"
#include "network/UIModalLayer.h"

#include <algorithm>
#include <map>

using namespace netProtocol;

namespace {

constexpr int kMidnight = 0, kMinute = 60;

struct Sent {
    int messageId = 0;
    Value message;
};

/// What begins afresh with each connection that a log-in makes.
struct Connection {
    std::shared_ptr<QVSession> session;
    bool reached = false;         // at least once
    bool reconnecting = false;    // from a loss until the server takes the player back
    bool waitsForAnswer = false;  // the server was asked to take him back, and hasn't answered yet
    Sent last;                    // when it asked for a panel, it is sent again after a reconnection
    int unanswered = 0;           // the request for whose answer the player waits
    std::vector<int> quiet;       // the replies to requests that were sent quietly
};

struct State {
    std::string ip;
    int port = 0;
    bool kicked = false;
    Connection connection;
    NetController::RoomsAbove above;
    Handle askingAgain;  // runs until the screens ask
    bool quiet = false;  // no request shows the waiting layer now
    Owner owner;
};

State& state() {
    static State one;
    return one;
}

/// All who would handle one message. Only the last of them hears it, so components stand behind managers, and of two
/// managers the first to register stands behind.
using Known = std::vector<std::shared_ptr<const NetController::Handler>>;

/// Never destroyed, so that managers can end their handlers whenever the program ends.
std::map<int, Known>& handlers() {
    static auto* all = new std::map<int, Known>();
    return *all;
}

template <class Place>
Handle add(Owner& owner, NetController::Handler handler, Place place) {
    const int messageId = handler.messageId;
    auto added = std::make_shared<const NetController::Handler>(std::move(handler));
    Known& known = handlers()[messageId];
    known.insert(place(known), added);
    return owner.own([messageId, added] { std::erase(handlers()[messageId], added); });
}

/// While one of these lives, no request shows the waiting layer.
class Quiet {
public:
    explicit Quiet(bool quiet = true) : before_(std::exchange(state().quiet, quiet)) {}
    ~Quiet() { state().quiet = before_; }
    Quiet(const Quiet&) = delete;
    Quiet& operator=(const Quiet&) = delete;

private:
    const bool before_;
};

void letScreensAsk() {
    if (!NetController::isConnect()) return;
    const Quiet quiet;
    NotificationCenter::postEvent(AskAgain{});
}

/// Says whether a reply answers a quiet request. What a screen asks for because of that answer is quiet, too.
bool takeQuiet(int messageId) {
    std::vector<int>& awaited = state().connection.quiet;
    const auto found = std::ranges::find(awaited, messageId);
    if (found == awaited.end()) return false;
    awaited.erase(found);
    return true;
}

void handle(const Reply& reply) {
    const Quiet quiet(takeQuiet(reply.id));
    UIModalLayer::ChangeState(false, reply.id);
    Connection& connection = state().connection;
    if (reply.id == connection.unanswered + 1) {
        connection.unanswered = 0;
        // The player waits for his own state only when an answer got lost. Windows close now as they hear what it said.
        // Should he tap once more before he sees that, he would pay again, or for something else.
        if (reply.id == msgid_P_LOAD_ACK) touches::letLook(SceneM::curScene());
    }
    const Known& known = handlers()[reply.id];
    if (known.empty()) {
        echoInfo("nobody handles {}", messageName(reply.id));
        if (isReply(reply.id) && reply.ok()) state().above.unheard(reply);
        return;
    }
    const auto handler = known.back();  // held, because it may end while it runs
    if (reply.ok()) return handler->good(reply);
    handler->refused ? handler->refused(reply) : NetController::refused(reply);
}

/// The player's record takes over the totals of a reply before it is handled, because handlers and screens read them
/// there, and once more afterwards, because the handler may have taken gifts: their own totals can be older.
void dispatch(const Reply& reply) {
    const bool hasTotals = isReply(reply.id) && reply.ok();
    if (hasTotals) state().above.takeTotals(reply.data);
    handle(reply);
    if (hasTotals) state().above.takeTotals(reply.data);
    NotificationCenter::postEvent(AnsweredEvent{reply.id});
}

bool isNeedResend(int messageId) {
    return !DB::getTable("resendmsgprop").find("MsgID", messageId).isNothing();
}

void endLogin() {
    SceneM::destroyNetLayer();
    UIModalLayer::ChangeState(false, -1);
    state().above.toRegisterTimeout();
}

void refuseToGoOn(int errorCode) {
    NetController::giveUpReconnect();
    UISystemTips::SystemTips(errorCode);
    state().above.canResume() ? UIModalLayer::ShowReconnectDlg() : endLogin();
}

void reconnected(const Reply&) {
    Connection& connection = state().connection;
    connection.reconnecting = connection.waitsForAnswer = false;
    const Sent last = connection.last;
    const bool again = isNeedResend(last.messageId);
    // When an answer got lost, the player is kept from tapping until he hears what it said.
    const int unanswered = std::exchange(connection.unanswered, 0);
    NetController::RequestNewDataToServer(unanswered != 0 && !again);
    connection.last = last;
    if (again) NetController::sendMsg(last.messageId, last.message);
    NotificationCenter::postEvent(ResumedEvent{.sentAgain = again ? last.messageId : 0, .unanswered = unanswered});
    NetController::askAgain();
}

void notReconnected(const Reply& reply) {
    if (reply.errCode() != errcode::relogin_need) return refuseToGoOn(reply.errCode());
    state().connection.reconnecting = state().connection.waitsForAnswer = false;
    endLogin();
    UISystemTips::SystemDlg(errcode::relogin_need, [](bool) { state().above.logOut(); }, {.stays = true});
}

void askToGoOn() {
    UIModalLayer::CloseDlg();
    UIModalLayer::ChangeState(false, -1);
    // Without the sign-on id anybody could take over this player.
    NetController::sendMsg(
        msgid_P_RECONNECT_REQ,
        {{"Ext", 0}, {"PlayerID", Value(config::PLAYERID).whole()}, {"SID", state().above.signOnId()}});
    state().connection.waitsForAnswer = true;
}

void established(const Reply& event) {
    Connection& connection = state().connection;
    connection.reached = true;
    connection.quiet.clear();
    if (connection.reconnecting) askToGoOn();
    NetController::SetNeedReconnect(true);
    state().above.connected();
    NotificationCenter::postEvent(NetConnectEvent{event.session, event.serial, event.id, event.text});
}

void couldntConnect(const Reply& event) {
    if (state().connection.reached) return UIModalLayer::ReconnectFailed();
    NetController::offerAnotherLogin(event.id == ESMID_CONNTIMEOUT ? "link_time_out_retry" : "link_fail_retry");
}

void kickedOut(const Reply&) {
    NetController::SetNeedReconnect(false);
    state().kicked = true;
    UISystemTips::SystemDlg(punctuated(getTips("kick_out_game_over"), '!'), [](bool) { state().above.exit(); },
                            {.stays = true});
}

void clientError(const Reply& event) {
    const NetController::RoomsAbove& above = state().above;
    above.clientError();
    UIModalLayer::ChangeState(false, event["MsgID"].integer());
    if (above.isOpenDebug()) return;
    above.stopGuides();
    if (!above.canResume()) {
        endLogin();
        UISystemTips::SystemDlg(errcode::server_data_err);
    }
    if (!above.loadComplete()) return;
    timers::setTimeScale(1);
    SceneM::giveTouchesBack();
    SceneM::run("mainScene");
}

/// What the connection handles itself. No manager or component can take these messages from it.
const std::map<int, void (*)(const Reply&)> kOwnHandlers = {{ESMID_ESTABLISH, established},
                                                            {ESMID_ERROR, couldntConnect},
                                                            {ESMID_CONNTIMEOUT, couldntConnect},
                                                            {ESMID_LOGICEXEERR, clientError},
                                                            {msgid_P_KICKOUT_NTF, kickedOut}};

void comeToForeground() {
    if (state().connection.session && !NetController::isConnect())
        NetController::Reconnect();
    else
        NetController::RequestNewDataToServer();
}

}  // namespace

NetController::RoomsAbove& NetController::above() {
    return state().above;
}

void NetController::init() {
    State& all = state();
    CQVNetModule::Instance().StopSession(all.connection.session);
    all.owner.endAll();
    all.connection = {};
    all.kicked = false;
    if (!all.above.exit) all.above.exit = stage::quit;
    setMessageSource(on);
    registerMsg(all.owner, {{msgid_P_RECONNECT_ACK, reconnected, notReconnected}});
    SceneM::setNetLayer([] { return std::make_unique<NetLayer>(); });
    timers::everyFrame(all.owner, [](double) { CQVNetModule::Instance().update(); });
    stage::onForeground(all.owner, comeToForeground);
    askAgainAt(all.owner, DayHours(kMidnight));
}

void NetController::connectServer(const std::string& ip, int port) {
    State& all = state();
    if (!ip.empty()) all.ip = ip;
    if (port > 0) all.port = port;
    echoInfo("connecting to {}:{}", all.ip, all.port);
    disconnectServer();
    all.connection = {};
    all.connection.session = CQVNetModule::Instance().AddTcpConnecter(all.ip, all.port);
    if (!all.connection.session) {
        echoError("there is no game server at '{}:{}'", all.ip, all.port);
        return offerAnotherLogin("link_fail_retry");
    }
    QVPacketProcessor& messages = all.connection.session->GetQVPacketProcessor();
    for (auto& [id, handler] : kOwnHandlers) messages.RegisterCommand(id, handler);
    messages.RegisterOthers(dispatch);
    CQVNetModule::Instance().StartSession(all.connection.session);
}

bool NetController::isConnect() {
    return state().connection.session && state().connection.session->IsConnect();
}

void NetController::disconnectServer() {
    CQVNetModule::Instance().StopSession(state().connection.session);
    UIModalLayer::ChangeState(false, -1);  // it may wait for a reply, which can't come any more
}

void NetController::SetNeedReconnect(bool allowed) {
    if (auto& session = state().connection.session) session->SetNeedReconnect(allowed);
}

bool NetController::Reconnect() {
    Connection& connection = state().connection;
    if (!connection.session || !connection.session->GetNeedReconnect()) return false;
    if (isConnect()) return true;
    connection.reconnecting = true;
    return connection.session->Reconnect();
}

bool NetController::ReconnectServer() {
    Connection& connection = state().connection;
    if (connection.reconnecting) {
        echoInfo("reconnecting already");
        return false;
    }
    connection.reconnecting = true;
    connection.reached = false;
    state().above.logInAgain();
    return false;
}

bool NetController::isWaitReconnect() {
    return state().connection.waitsForAnswer;
}

void NetController::giveUpReconnect() {
    Connection& connection = state().connection;
    connection.reconnecting = connection.waitsForAnswer = false;
    connection.session->HangUp();
}

void NetController::offerAnotherLogin(const char* reason) {
    disconnectServer();
    endLogin();
    const auto answer = [](bool again) {
        if (again) state().above.logInAgain();
    };
    UISystemTips::SystemDlg(punctuated(getTips(reason), '?'), answer, {.buttons = UISystemTips::OkCancel});
}

bool NetController::isKicked() {
    return state().kicked;
}

void NetController::sendMsg(int messageId, const Value& message, bool wait) {
    Connection& connection = state().connection;
    if (!isMessage(messageId) || !message.isObject())
        return echoError("NetController:sendMsg() --- param contain error");
    if (!connection.session) return echoError("{} wasn't sent: no game server", messageName(messageId));
    if (!isConnect()) {
        echoInfo("{} wasn't sent: no connection", messageName(messageId));
        if (!Reconnect() && !connection.reached && !connection.reconnecting) UIModalLayer::ShowReconnectDlg();
        return;
    }
    echoInfo("{}", messageName(messageId));
    if (state().quiet) {
        connection.quiet.push_back(messageId + 1);
        return connection.session->Send(messageId, message.json(), false);
    }
    if (wait) UIModalLayer::ChangeState(true, messageId);
    if (messageId != msgid_P_RECONNECT_REQ) {
        connection.last = {messageId, message};
        if (wait) connection.unanswered = messageId;
    }
    connection.session->Send(messageId, message.json(), wait);
}

int NetController::lastSerial() {
    const auto& session = state().connection.session;
    return session ? session->lastSerial() : 0;
}

void NetController::sendLastMsg() {
    if (auto& session = state().connection.session) session->ReSendLastMsg();
}

void NetController::login() {
    if (!isConnect()) return;
    const Value player = state().above.entry().set("PlayerID", Value(config::PLAYERID).whole());
    state().connection.session->Send(msgid_P_ENTERGS_REQ, player.json(), true);
}

void NetController::RequestNewDataToServer(bool wait) {
    if (isConnect() && state().above.isStateLoaded()) sendMsg(msgid_P_LOAD_REQ, {{"LoadType", 2}}, wait);
}

void NetController::askAgain() {
    State& all = state();
    if (!all.askingAgain.running()) all.askingAgain = timers::after(all.owner, 0, letScreensAsk);
}

void NetController::askAgainAt(Owner& owner, const DayHours& hours) {
    const auto begun = [hours] {
        const auto ownSecond = static_cast<double>(Value(config::PLAYERID).whole() % kMinute);
        return hours.last(timing::calendar() - ownSecond);
    };
    const auto look = [begun, known = std::make_shared<double>(begun())] {
        const double now = begun();
        if (std::exchange(*known, now) != now) askAgain();
    };
    timers::every(owner, 1, look);
    stage::onForeground(owner, look);
}

void NetController::registerMsg(Owner& owner, const Handlers& rows) {
    for (const Handler& row : rows) add(owner, row, [](const Known& known) { return known.begin(); });
}

Handle NetController::on(Owner& owner, int messageId, ReplyHandler good, ReplyHandler refused) {
    return add(owner, {messageId, std::move(good), std::move(refused)}, [](const Known& known) { return known.end(); });
}

void NetController::refused(const Reply& reply) {
    const auto& show = state().above.showRefusal;
    show ? show(reply.errCode()) : UISystemTips::SystemTips(reply.errCode());
}

void NetController::ignored(const Reply&) {}

void NetController::tell(const Reply& reply) {
    NotificationCenter::postEvent(reply.id, reply.data);
}
