#pragma once

#include "base/Owner.h"
#include "framework/Reply.h"

#include <functional>
#include <optional>
#include <string>

/// Posted whenever the game server is reached, the first time or again.
struct NetConnectEvent {
    int sessionId = 0, msgSID = 0, msgID = 0;
    std::string msg;
};

/// The one way to the game server: sends requests, hands every message to the one handler of its number, and takes the
/// connection up again when it is lost.
namespace NetController {

/// Once, at the start.
void init();

/// Ends the connection there was. What is left out stays as it was the last time.
void connectServer(const std::string& ip = {}, int port = 0);
bool isConnect();
/// The player left: nothing is taken up again, and the end of the connection is no news.
void disconnectServer();
/// Whether a lost connection may be taken up again.
void SetNeedReconnect(bool allowed);
/// True when there is a connection already; otherwise it begins to connect, if it may.
bool Reconnect();
/// Instead of taking the connection up again, the player logs in anew. Not while either is under way; false always.
bool ReconnectServer();
/// The server was reached again, but hasn't yet said whether it still knows us.
bool isWaitReconnect();
/// It won't say so, or says no: the connection is useless until it is taken up anew.
void giveUpReconnect();
/// The log-in ends here, for a reason that the player is told.
void offerAnotherLogin(const char* reason);
/// The server sent the player away.
bool isKicked();

/// The waiting layer stands until the reply comes, unless told otherwise.
void sendMsg(int messageId, const Value& message = Value::object({{"Ext", 0}}), bool wait = true);
/// The last request that waited for its reply, once more.
void sendLastMsg();
/// The player of the last log-in enters the game again.
void login();
/// The player's state anew, once he is in the game.
void RequestNewDataToServer();

/// For managers: one handler a message, and the first one stays. Nobody compares the listener's key.
void registerMsg(int messageId, int listener, ReplyHandler handler);
/// Whoever had registered it. Without a listener only the delivery ends.
void unregisterMsg(int messageId, std::optional<int> listener = {});
/// All of a manager's: `const NetController::Handlers kHandlers{{msgid_P_OPENBAG_ACK, onOpened}, ...};`
using Handlers = std::vector<std::pair<int, ReplyHandler>>;
void registerMsg(const Handlers& handlers);
void unregisterMsg(const Handlers& handlers);
/// For components: covers a manager's handler until the owner, or the handle, ends. `Behavior::on` comes here.
Handle on(Owner& owner, int messageId, ReplyHandler handler);

/// What the connection asks of the rooms above it. `startup/` fills it in; what is missing there counts as no, or is
/// left undone.
struct RoomsAbove {
    // The log-in
    std::function<void()> serverCallback = [] {};     // registers the handlers of its replies
    std::function<void()> connected = [] {};          // its step "severLogin" is done
    std::function<void()> toRegisterTimeout = [] {};  // ends the chain of steps
    std::function<void()> logInAgain = [] {};
    std::function<void()> logOut = [] {};
    std::function<bool()> isLogout = [] { return false; };
    std::function<std::string()> signOnId = [] { return std::string(); };
    std::function<Value()> entry = [] { return Value(); };  // who enters the game, and on what device

    // The game
    std::function<bool()> isInit = [] { return false; };        // a player is in
    std::function<bool()> loadComplete = [] { return false; };  // the main city was entered
    std::function<void()> stopGuides = [] {};
    std::function<void()> clearAllScene = [] {};  // forgets the way back through the panels
    std::function<void()> clientError = [] {};    // a chat history that was being read is set aside
    std::function<bool()> isOpenDebug = [] { return false; };
    std::function<void()> exit;  // unless told otherwise, the program ends
};
RoomsAbove& above();

}  // namespace NetController
