#pragma once

#include "base/Owner.h"
#include "base/Value.h"
#include "login/LoginRequestM.h"

#include <string>

/// What the files of the log-in manager share. Nobody else looks in here.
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

    /// Who the store or the machine's own side says the player is.
    struct Sdk {
        std::string Gid, Jyuid, ucToken;
    };

    /// Begins afresh with every log-in scene.
    struct Session {
        Account account;
        int AccountId = -1;
        std::string Sid;
        Sdk sdk;
        int deviceFirstFlag = 0, deviceEnFlags = 0;
        bool OnesNotice = true;
        bool sdkFirst = true;      // the store's log-in screen wasn't asked for yet
        bool SdkCallback = false;  // the player wants in: what the store answers leads on to the log-in
        Step stateType = Step::None;
        Value players;  // of the account, on the chosen server
    } session;

    int guestId = 0;
    bool bLogout = false;
    bool bBreakLine = false;    // a log-in after something broke is under way
    bool Cancellation = false;  // the store may still have to log the player out
    bool opensForm = false;     // the log-in form follows the chain that runs
    Owner listening, requests;
};

LogIn& logIn();

/// Each sends its request; what comes of it follows in the same file.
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

/// Ends the chain and whatever it still waits for.
void fail();
/// As well, after a refusal or nonsense. Whom it meets in the game has to log in from the start.
void refused();
/// On the next frame, when the chain that leads there has ended.
void runLogInNext();

}  // namespace steps
