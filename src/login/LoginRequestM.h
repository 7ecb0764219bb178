#pragma once

#include "base/Value.h"

#include <string>

/// A name and password of the user centre. Those who come through a store have no password.
struct Account {
    std::string UserName, Password;
};

/// Brings a person from the icon into the game: asks the user centre one step after another, connects to the chosen
/// game server and enters with the player there. It tells its screens by events and never looks at them.
namespace LoginRequestM {

/// With the first log-in scene of the run; `initData` with every later one. Both begin afresh, with the account that
/// logged in last.
void init();
void initData();

// What others want to know
std::string getUserName();
/// The user centre's number for the account; -1 when there is none.
int getCountId();
int getServerId();
/// Of the game as it runs, downloaded updates included.
const std::string& getVersion();
/// True until the announcements were shown once after a log-in.
bool isOnesNotice();
void setOnesNotice(bool once);

// The account that a log-in uses
Account getCurrentAccount();
void setCurrentAccount(const Account& account);

// Up to three remembered accounts, 1 to 3, the current one first
Account getAccount(int entry);
/// Makes it the current one, with this password.
void saveAccount(const Account& account);
void deleteAccount(const std::string& userName);

// What the screens ask for
/// The server list, then the version check. For the scene when it opens, and for the server button as long as there is
/// no server.
void toDealWithRequest();
/// Into the game; without an account the form opens, or the store's log-in screen.
void toDealWithGoBtn();
void toFackBook();
void toGuestLogin();
/// What the forms were filled in for, to log in and to sign up: with the current account, set just before.
void toDealWithLoginBtn();
void toDealWithEnrollBtn();
/// Opens the form for somebody else.
void toDealWithSetSwitchBtn();

// What happens in the game
/// The player logs out.
void toDealWithGameSetSwitchBtn();
/// From the start again, or inside the main scene from the account's log-in on.
void toBreakLineReconnection();
bool isLogout();

// For the store's side and the connection
void dealAfterSDKLogin(const std::string& userId, const std::string& token);
void connected();
/// The chain of steps can't go on.
void toRegisterTimeout();
std::string getSid();
/// What the game server is told of whoever enters.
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
