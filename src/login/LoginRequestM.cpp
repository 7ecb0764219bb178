#include "login/LoginRequestM.h"

#include "config/ChannelConfig.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Preferences.h"
#include "framework/NotificationCenter.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/AccountMemory.h"
#include "login/LogIn.h"
#include "login/LoginCellReq.h"
#include "login/LoginCycle.h"
#include "login/ServerM.h"
#include "login/SetM.h"
#include "login/UpdateM.h"
#include "login/qvAppVersion.h"
#include "network/NetController.h"
#include "player/Me.h"
#include "player/game.h"
#include "store/AppCall.h"
#include "store/Native.h"

namespace {

constexpr int kDefaultServer = 1;

void showLoginForm() {
    NotificationCenter::postEvent(RegisterShow{RegisterShow::LoginPlane});
}

const std::vector<LoginCycle::Step> kLogIn{steps::renewal, steps::userCenterLogin, steps::submitData, steps::severLogin,
                                           steps::getPlayerLst};

void runLogIn() {
    LoginCycle::cyclePlay(kLogIn);
}

void checkSDK() {
    LoginCycle::cyclePlay({steps::checkSDK});
    AppCall::td_PageAction("PName_Login", "RegistDevice");
}

void ask(const std::string& question, std::function<void(bool)> answer) {
    UISystemTips::SystemDlg(question, std::move(answer), {.buttons = UISystemTips::OkCancel});
}

void leaveForLogInScene() {
    NetController::disconnectServer();
    Me::cleanup();
    SceneM::run("loginScene");
}

// Notices of the native side

void onLoginLink(const Value& told) {
    if (LoginCycle::isOngoing()) return;  // the running log-in keeps its account
    LogIn::Session& session = logIn().session;
    if (told["userId"].text() != "0") {
        session.sdk = {told["gameId"].text(), told["userId"].text(), told["token"].text()};
        session.account = {told["userName"].text(), {}};
    }
    checkSDK();
}

void onBindAccount(const Value& told) {
    if (LoginCycle::isOngoing()) return;
    LogIn::Session& session = logIn().session;
    session.account = {told["userName"].text(), {}};
    session.sdk.Jyuid = told["userId"].text();
    LoginCycle::cyclePlay({steps::bindAccount});
}

void onCancellation(const Value&) {
    // The mark comes first, so that the player isn't asked to reconnect when the connection ends.
    logIn().bLogout = true;
    AppCall::forgetLogin();
    leaveForLogInScene();
}

void onChainEnded() {
    logIn().requests.endAll();
    // An update that was found ends the chain too, but its screen is open then.
    if (std::exchange(logIn().opensForm, false) && UpdateM::M().updateFlag == UpdateM::NoUpdate) showLoginForm();
}

void onSilence() {
    steps::fail();
    LoginCellReq::askToRetry(punctuated(getTips("operation_time_out"), '?'));
}

void listen(Owner& owner) {
    owner.endAll();
    steps::handleReplies(owner);
    NotificationCenter::listen<StartRequest>(owner, LoginRequestM::toDealWithRequest);
    NotificationCenter::listen<ProcessingEndCallback>(owner, onChainEnded);
    native::observe(owner, "LoginLink", onLoginLink);
    native::observe(owner, "bindAccount", onBindAccount);
    native::observe(owner, "cancellation", onCancellation);
    native::observe(owner, "UndoLink", [](const Value&) { SceneM::destroyNetLayer(); });
}

}  // namespace

LogIn& logIn() {
    static LogIn one;
    return one;
}

void steps::fail() {
    LoginCycle::cycleStateEnd();
    logIn().requests.endAll();
    logIn().opensForm = false;
    // A connection without a player would only disturb the next log-in.
    if (!Me::isInit()) NetController::disconnectServer();
}

void steps::refused() {
    fail();
    if (!game::LoadComplete) return;
    UISystemTips::SystemDlg("operation_timed_out", [](bool) { LoginRequestM::toDealWithGameSetSwitchBtn(); },
                            {.stays = true});
}

void steps::runLogInNext() {
    LoginCycle::cycleNext(kLogIn);
}

void LoginRequestM::init() {
    LogIn& all = logIn();
    all.guestId = preferences::integer("GUEST");
    all.bBreakLine = all.Cancellation = false;
    ServerM::init();
    initData();
    LoginCycle::init(onSilence);
    SetM::init();
    UpdateM::init();
    listen(all.listening);
}

void LoginRequestM::initData() {
    LogIn& all = logIn();
    steps::fail();
    all.session = {};
    all.session.AccountId = config::ACCOUNT_ID;
    all.session.account =
        config::OPEN_LOCAL_lOGIN ? getAccount(1) : UserAccount{AccountMemory::getStoreName(), std::string()};
    all.bLogout = false;
    config::SERVER_ID = kDefaultServer;
}

std::string LoginRequestM::getUserName() {
    return logIn().session.account.UserName;
}
int LoginRequestM::getCountId() {
    return logIn().session.AccountId;
}
int LoginRequestM::getServerId() {
    const ServerEntry* server = ServerM::CullTouchServer();
    return server ? server->id : kDefaultServer;
}
std::string LoginRequestM::getSid() {
    return logIn().session.Sid;
}
const std::string& LoginRequestM::getVersion() {
    const std::string &package = qvAppVersion::VERSION_ROOT(), &update = qvAppVersion::VERSION_UP();
    return qvAppVersion::CompareVersions(package, update) > 0 ? package : update;
}
bool LoginRequestM::isOnesNotice() {
    return logIn().session.OnesNotice;
}
void LoginRequestM::setOnesNotice(bool once) {
    logIn().session.OnesNotice = once;
}
bool LoginRequestM::isLogout() {
    return logIn().bLogout;
}

UserAccount LoginRequestM::getCurrentAccount() {
    return logIn().session.account;
}
void LoginRequestM::setCurrentAccount(const UserAccount& account) {
    logIn().session.account = account;
    NotificationCenter::postEvent(SetAccountDate{});
}

UserAccount LoginRequestM::getAccount(int entry) {
    return AccountMemory::get(entry);
}
void LoginRequestM::saveAccount(const UserAccount& account) {
    AccountMemory::save(account);
    setCurrentAccount(account);
}
void LoginRequestM::deleteAccount(const std::string& userName) {
    AccountMemory::forget(userName);
    setCurrentAccount(getAccount(1));
}

void LoginRequestM::askForServers() {
    LoginCycle::cyclePlay({steps::server});
}

void LoginRequestM::toDealWithRequest() {
    if (LoginCycle::cyclePlay({steps::server, steps::renewal}))
        logIn().opensForm = config::OPEN_LOCAL_lOGIN && config::OPEN_REGISTER && !getUserName().empty();
}

void LoginRequestM::toDealWithGoBtn() {
    LogIn::Session& session = logIn().session;
    if (config::OPEN_LOCAL_lOGIN) {
        const bool known = !session.account.UserName.empty() && !session.account.Password.empty();
        return known ? runLogIn() : showLoginForm();
    }
    session.SdkCallback = true;
    session.sdk.Gid.empty() ? AppCall::startLogin() : runLogIn();
}

void LoginRequestM::toFackBook() {
    logIn().session.sdk = {};  // the one that is known may belong to a guest
    if (logIn().guestId == 0) return toDealWithGoBtn();
    ask("存在未绑定的游客帐号，是否绑定？",
        [](bool bind) { bind ? native::side().activateGuest() : toDealWithGoBtn(); });
}

void LoginRequestM::toGuestLogin() {
    const auto enter = [] {
        logIn().session.SdkCallback = true;
        if (logIn().guestId == 0 && config::CHANNEL_ID == config::kFacebookChannel)
            LoginCycle::cyclePlay({steps::fastEnroll});
        else
            native::side().guestLogin();
    };
    if (logIn().guestId != 0 || preferences::integer("BIND_GUEST") == 0) return enter();
    ask("存在已绑定的游客帐号，是否用新的游客登录？", [enter](bool fresh) { fresh ? enter() : toDealWithGoBtn(); });
}

void LoginRequestM::toDealWithLoginBtn() {
    runLogIn();
}

void LoginRequestM::toDealWithEnrollBtn() {
    const UserAccount account = getCurrentAccount();
    if (!config::OPEN_LOCAL_lOGIN) native::side().activateGuest(account.UserName, account.Password);
    LoginCycle::cyclePlay({steps::ordEnroll, steps::renewal, steps::userCenterLogin, steps::submitData,
                           steps::severLogin, steps::getPlayerLst});
}

void LoginRequestM::toDealWithSetSwitchBtn() {
    if (!config::OPEN_LOCAL_lOGIN) AppCall::dropOut();
    showLoginForm();
}

void LoginRequestM::dealAfterSDKLogin(const std::string& userId, const std::string& token) {
    if (LoginCycle::isOngoing()) return;  // the running log-in has its own tokens
    LogIn::Session& session = logIn().session;
    session.sdk = {"0", userId, token};
    session.account = {userId, {}};
    checkSDK();
}

void LoginRequestM::toRegisterTimeout() {
    steps::fail();
}

void LoginRequestM::toDealWithGameSetSwitchBtn() {
    LogIn& all = logIn();
    all.bLogout = true;
    NetController::SetNeedReconnect(false);
    if (!config::OPEN_LOCAL_lOGIN) AppCall::dropOut();
    config::OPEN_REGISTER = true;
    all.Cancellation = true;
    leaveForLogInScene();
}

void LoginRequestM::toBreakLineReconnection() {
    logIn().bBreakLine = true;
    if (!game::LoadComplete) return toDealWithRequest();
    Me::cleanup();
    LoginCycle::cyclePlay({steps::userCenterLogin, steps::severLogin, steps::getPlayerLst});
}
