#pragma once

#include "base/Owner.h"
#include "base/Value.h"
#include "login/LoginRequestM.h"

#include <string>

/// The state that the source files of `LoginRequestM` share. No other file includes this header.
struct LogIn {
    enum class Step {
        None,
        Server,
        Renewal,
        CheckSDK,
        BindAccount,
        UserCenterLogin,
        SubmitData,
        FastEnroll,
        OrdEnroll,
        SeverLogin,
        GetPlayerLst,
        SendNewEntergs,
        SendEntergs,
        InTheGame
    };

    /// Names the player as the store or the native side knows him.
    struct Sdk {
        std::string Gid, Jyuid, ucToken;
    };

    /// Holds what is forgotten when a log-in scene opens.
    struct Session {
        UserAccount account;
        int AccountId = -1;
        std::string Sid;
        Sdk sdk;
        int deviceFirstFlag = 0, deviceEnFlags = 0;
        bool OnesNotice = true;
        bool sdkFirst = true;      // the store wasn't asked yet for its log-in screen
        bool SdkCallback = false;  // the start button was pressed, so the log-in follows the store's answer
        Step stateType = Step::None;
        Value players;  // those that the account has on the chosen server
    } session;

    int guestId = 0;
    bool bLogout = false;
    bool bBreakLine = false;    // a log-in runs because the connection broke
    bool Cancellation = false;  // the player has logged out, and some stores must be told twice
    bool opensForm = false;     // the log-in form opens when the running chain has ended
    Owner listening, requests;
};

LogIn& logIn();

/// Each of these steps sends one request. The function that handles the reply stands beside it.
namespace steps {

void server();
void renewal();
void checkSDK();
void bindAccount();
void userCenterLogin();
void submitData();
void fastEnroll();
void ordEnroll();

void severLogin();
void getPlayerLst();
void sendNewEntergs();
void sendEntergs();

/// Hears the game server's replies to these steps until the owner ends.
void handleReplies(Owner& owner);

/// Ends the chain of steps, and drops the requests that weren't answered yet.
void fail();
/// Like `fail`, for a refused or unreadable reply. A player who is already in the game is told to log in again.
void refused();
/// Starts the log-in when the running chain has ended.
void runLogInNext();

}  // namespace steps
