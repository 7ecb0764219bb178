#pragma once

#include "base/Value.h"

#include <string>

/// An account of the user centre. The password is empty for players who come through a store.
struct UserAccount {
    std::string UserName, Password;
};

/// Leads the player into the game: asks the user centre, connects to the chosen game server and enters there. The
/// log-in's screens hear of it by events.
namespace LoginRequestM {

/// Begins anew with the account that logged in last. The first log-in scene calls `init`, and each later one
/// `initData`.
void init();
void initData();

// Facts about the log-in
std::string getUserName();
/// Gives the user centre's number of the account, or -1 before a log-in.
int getCountId();
int getServerId();
/// Gives the version of the game, including downloaded updates.
const std::string& getVersion();
/// True until the announcements have been shown after this log-in.
bool isOnesNotice();
void setOnesNotice(bool once);

// The account that the next log-in uses
UserAccount getCurrentAccount();
void setCurrentAccount(const UserAccount& account);

// The remembered accounts: entries 1 to 3, the current one first
UserAccount getAccount(int entry);
/// Remembers the account, and makes it the current one.
void saveAccount(const UserAccount& account);
void deleteAccount(const std::string& userName);
/// Asks for the list of servers, and chooses the one on which the current account has played last.
void askForServers();

// Calls of the log-in's screens
/// Asks for the list of servers and checks the version. To be called when the scene opens, and when the player wants to
/// choose a server before a list has come.
void toDealWithRequest();
/// Logs in with the current account. If there is none, the log-in form or the store's log-in screen opens.
void toDealWithGoBtn();
void toFackBook();
void toGuestLogin();
/// Logs in, or signs up, with the account that a form has just made the current one.
void toDealWithLoginBtn();
void toDealWithEnrollBtn();
/// Opens the log-in form, so that another account can log in.
void toDealWithSetSwitchBtn();

// Calls from inside the game
/// Logs the player out and leads to the log-in scene.
void toDealWithGameSetSwitchBtn();
/// Logs in again after the connection broke. A player who is in the main scene stays there.
void toBreakLineReconnection();
bool isLogout();

// Calls of the store and of the connection
void dealAfterSDKLogin(const std::string& userId, const std::string& token);
void connected();
/// Ends the log-in, because the server doesn't answer.
void toRegisterTimeout();
std::string getSid();
/// Gives the fields that the game server wants to know of a player who enters.
Value entry();

}  // namespace LoginRequestM

// What the log-in and its screens tell each other

/// The log-in scene is up.
struct StartRequest {};
/// The user centre has sent the list of servers.
struct ServerData {
    Value NetData;
};
/// The list of servers to choose from is a new one.
struct ShowServerPlane {};
/// The server to log in to is known, or it is another one now.
struct SetLoginDate {};
/// The account to log in with is another one now.
struct SetAccountDate {};
/// The player wants to see the accounts that this machine remembers.
struct UpDateSwitchPlane {};
/// The player needs a form, to log in or to register.
struct RegisterShow {
    enum Plane { LoginPlane, RegistePlane } PlaneType = LoginPlane;
};
/// A log-in or a registration was refused.
struct RegistrationFailed {};
/// The user centre has something to announce; its reply holds it.
struct ShowNoticPanel {
    Value netData;
};
/// There is an update.
struct ShowUpdatePlane {};
/// A lost connection was replaced by a new log-in: what the main city marks as new is out of date.
struct CloseallTip {};
