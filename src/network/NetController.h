#pragma once

#include "base/Owner.h"
#include "db/DayHours.h"
#include "framework/Reply.h"

#include <functional>
#include <string>
#include <vector>

/// Posted whenever the game server is reached, the first time or again.
struct NetConnectEvent {
    int sessionId = 0, msgSID = 0, msgID = 0;
    std::string msg;
};

/// The one way to the game server: sends requests, hands every message to the one handler of its number, and takes the
/// connection up again when it is lost.
namespace NetController {

/// Called once, at the start of the program.
void init();

/// Connects to the server at this address, and ends an earlier connection. An empty address or a port of 0 means that
/// of the last time.
void connectServer(const std::string& ip = {}, int port = 0);
bool isConnect();
/// Ends the connection because the player leaves: it isn't taken up again, and no window tells of its end.
void disconnectServer();
/// Tells whether a lost connection may be taken up again.
void SetNeedReconnect(bool allowed);
/// True when there is a connection already; otherwise it begins to connect, if it may.
bool Reconnect();
/// Logs the player in anew instead of taking the connection up again. Does nothing while either is under way. Gives
/// false always.
bool ReconnectServer();
/// True while the server is reached again but hasn't yet said whether it still knows the player.
bool isWaitReconnect();
/// The server refused to resume the session, or didn't answer. Hangs up; Reconnect() starts over.
void giveUpReconnect();
/// Ends the log-in, tells the player the reason, which is the key of a prompt, and offers him to log in again.
void offerAnotherLogin(const char* reason);
/// True once the server has sent the player away, as it does when he logs in elsewhere.
bool isKicked();

/// Sends a request. The waiting layer stands until the reply comes, unless `wait` is false.
void sendMsg(int messageId, const Value& message = Value::object({{"Ext", 0}}), bool wait = true);
/// The number of the request that was sent last. Its reply has the same `serial`.
int lastSerial();
/// Sends the last request that waited for its reply once more.
void sendLastMsg();
/// Lets the player of the last log-in enter the game again.
void login();
/// Asks for the player's whole state anew, if it was loaded before. He can be kept from touching anything meanwhile.
void RequestNewDataToServer(bool wait = false);

/// Lets every open screen ask the server anew for what it shows, in the next frame. Neither these requests nor those to
/// which their replies lead show the waiting layer. Whoever notices a reason calls this: see AskAgain in
/// framework/Behavior.h. Several calls in one frame count as one. While there is no connection nothing is asked,
/// because its return is a reason, too.
void askAgain();
/// Calls askAgain at these hours of the player's day, until the owner ends. Each player has a second of his own within
/// the minute that follows, so that not all ask at once.
void askAgainAt(Owner& owner, const DayHours& hours);

/// A row for one message: who hears it when its error code is 0, and who hears a refusal instead of `refused`.
struct Handler {
    int messageId;
    ReplyHandler good;
    ReplyHandler refused = nullptr;
};
/// What a manager handles:
///
///     const NetController::Handlers kHandlers{{msgid_P_SELLITEM_ACK, onSold},
///                                             {msgid_P_USEGOODS_ACK, onUsed, onUseRefused}};
using Handlers = std::vector<Handler>;

/// For managers. The handlers hear their messages until the owner ends, over all connections from now on. When two
/// managers handle one message, it goes to the first of them.
void registerMsg(Owner& owner, const Handlers& handlers);
/// For components, by way of `Behavior::on`. Takes the place of the message's other handlers until the owner, or the
/// handle, ends.
Handle on(Owner& owner, int messageId, ReplyHandler good, ReplyHandler refused = nullptr);

/// Tells the player why the server refused what he wanted. A reply that couldn't be read is a refusal, too. A handler
/// of refusals calls this for the error codes that it doesn't treat itself.
void refused(const Reply& reply);
/// Stands in a row for a reply that changes nothing, or for refusals that the player needn't know of.
void ignored(const Reply& reply);
/// Tells the screens that a message was handled: posts its number with its data, for `Behavior::listen`. Stands in a
/// row whose message needs nothing else.
void tell(const Reply& reply);

/// What the connection asks of the rooms above it. `startup/Rooms.cpp` fills it in; a question that nobody answers
/// counts as no, and an order that nobody takes is left undone.
struct RoomsAbove {
    // The log-in
    std::function<void()> connected = [] {};          // the server was reached: the log-in goes on
    std::function<void()> toRegisterTimeout = [] {};  // ends the log-in that is under way
    std::function<void()> logInAgain = [] {};
    std::function<void()> logOut = [] {};
    std::function<bool()> isLogout = [] { return false; };
    std::function<std::string()> signOnId = [] { return std::string(); };
    std::function<Value()> entry = [] { return Value(); };  // who enters the game, and on what device

    // The game
    std::function<bool()> canResume = [] { return false; };      // a player is in whom the server can take back
    std::function<bool()> isStateLoaded = [] { return false; };  // his state is loaded, and may be out of date
    std::function<bool()> loadComplete = [] { return false; };   // the main city is on stage
    std::function<void()> stopGuides = [] {};
    std::function<void()> clearAllScene = [] {};  // forgets the way back through the panels
    std::function<void()> clientError = [] {};    // a chat history that was being read is set aside
    /// Takes over the player's money, stamina and power from a good reply.
    std::function<void(const Value& reply)> takeTotals = [](const Value&) {};
    /// Takes what a reply gives the player, when the screen that had asked for it is gone.
    std::function<void(const Reply& reply)> unheard = [](const Reply&) {};
    std::function<bool()> isOpenDebug = [] { return false; };
    std::function<void()> exit;  // ends the program in an orderly way; without it the program just ends

    /// Shows what an error code means for the player. Without it a floating tip says so.
    std::function<void(int errorCode)> showRefusal;
};
RoomsAbove& above();

}  // namespace NetController
