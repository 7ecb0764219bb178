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
#include "login/UpdateM.h"
#include "login/UserCenterRequest.h"
#include "store/AppCall.h"
#include "store/Native.h"

using Step = LogIn::Step;

namespace {

constexpr int kMaintenance = -7, kNotOpenYet = -8;

using Answered = void (*)(const Value& reply);

void forgetSdk() {
    logIn().session.sdk = {};
}

/// Sends a step's request. `succeeded` must lead on to the next step or end the chain. After a failure this ends the
/// chain, once it has called `refused`, `unreadable` for an answer that is no JSON, or `unanswered`.
void send(Step step, const std::string& name, const std::string& url, const Value& fields, Answered succeeded,
          Answered refused = nullptr, void (*unreadable)() = nullptr, void (*unanswered)() = nullptr) {
    logIn().session.stateType = step;
    const auto failed = [unanswered] {
        if (unanswered) unanswered();
        steps::fail();
    };
    const auto nonsense = [unreadable] {
        if (unreadable) unreadable();
        steps::refused();
    };
    LoginCellReq::request(fields, url, name, logIn().requests,
                          {succeeded, failed, nonsense, [step, refused](const Value& reply) {
                               if (refused) refused(reply);
                               if (step != Step::SubmitData) return steps::refused();
                               LoginCycle::cycleConnection();
                           }});
}

std::string deviceId() {
    return native::side().device().DeviceID;
}

void onRefusedAccount(const Value&) {
    // The store's log-in has been refused, so the next try asks the store again.
    if (!config::OPEN_LOCAL_lOGIN) forgetSdk();
    NotificationCenter::postEvent(RegistrationFailed{});
}

}  // namespace

void steps::server() {
    LogIn::Session& session = logIn().session;
    session.AccountId = AccountMemory::getId(session.account.UserName);
    send(Step::Server, getTips("服务器列表"), config::SERVER_URL,
         {{"appId", config::APP_ID}, {"accountId", session.AccountId}, {"channelId", config::CHANNEL_ID}},
         [](const Value& reply) {
             NotificationCenter::postEvent(ServerData{reply});
             LoginCycle::cycleConnection();
         });
}

namespace {

/// Lets the store show its log-in screen, once after each time that the player comes to the log-in scene. Its answer is
/// there, then, when he taps on the start button.
void askStore() {
    LogIn& all = logIn();
    if (config::OPEN_LOCAL_lOGIN) return;
    if (config::CHANNEL_ID == config::kTwoLogOutsChannel && std::exchange(all.Cancellation, false)) AppCall::dropOut();
    if (std::exchange(all.session.sdkFirst, false)) AppCall::requestLogin();
}

void onVersion(const Value& reply) {
    // The update screen has opened.
    if (!UpdateM::changeData(reply)) return LoginCycle::cycleEnd();
    askStore();
    LoginCycle::cycleConnection();
}

/// The version is also checked when the connection was lost in a fight, where the store's screen would disturb.
void onUnknownVersion() {
    if (SceneM::getCurSceneName() == "loginScene") askStore();
}

void onRefusedVersion(const Value& reply) {
    const int result = reply["result"].integer();
    if (result == kMaintenance || result == kNotOpenYet) NotificationCenter::postEvent(ShowNoticPanel{reply});
    onUnknownVersion();
}

}  // namespace

void steps::renewal() {
    LogIn::Session& session = logIn().session;
    session.AccountId = AccountMemory::getId(session.account.UserName);
    const std::string sign = UserCenterRequest::sign(
        {{"accountId", session.AccountId}, {"channelId", config::CHANNEL_ID}, {"appId", config::APP_ID}});
    send(Step::Renewal, getTips("更新"), config::VERSION_URL,
         {{"platform", config::PLATFORM_ID},
          {"appId", config::APP_ID},
          {"accountId", session.AccountId},
          {"serverId", LoginRequestM::getServerId()},
          {"sign", sign},
          {"channelId", config::CHANNEL_ID},
          {"version", LoginRequestM::getVersion()}},
         onVersion, onRefusedVersion, onUnknownVersion);
}

namespace {

void onCheckedSDK(const Value& reply) {
    LogIn::Session& session = logIn().session;
    session.sdk.ucToken = reply["token"].text();
    session.sdk.Jyuid = session.account.UserName = reply["userId"].text();
    native::side().setSDKUserInfo(session.sdk.Jyuid, session.account.UserName);
    if (session.SdkCallback) steps::runLogInNext();
    LoginCycle::cycleConnection();
}

void onRefusedSDK(const Value&) {
    forgetSdk();
    AppCall::forgetLogin();
}

}  // namespace

void steps::checkSDK() {
    const LogIn::Sdk& sdk = logIn().session.sdk;
    if (sdk.Jyuid.empty()) return fail();  // the store hasn't named anybody
    send(Step::CheckSDK, getTips("loginchecktip"), config::CHECK_URL,
         {{"userId", sdk.Jyuid},
          {"token", sdk.ucToken},
          {"appId", config::APP_ID},
          {"channelId", config::CHANNEL_ID},
          {"deviceId", deviceId()},
          {"sign", UserCenterRequest::sign({{"userId", sdk.Jyuid}, {"appId", config::APP_ID}})}},
         onCheckedSDK, onRefusedSDK, forgetSdk, forgetSdk);
}

void steps::bindAccount() {
    const LogIn& all = logIn();
    const std::string &userName = all.session.account.UserName, device = deviceId();
    send(Step::BindAccount, getTips("帐号绑定"), config::BIND_ACCOUNT_URL,
         {{"uc_appId", config::APP_ID},
          {"uc_userName", userName},
          {"uc_sign",
           UserCenterRequest::sign({{"userName", userName}, {"appId", config::APP_ID}, {"deviceId", device}})},
          {"uc_deviceId", device},
          {"uc_channelId", config::CHANNEL_ID},
          {"uc_accountId", all.guestId},
          {"sdk_jyuid", all.session.sdk.Jyuid}},
         [](const Value&) {
             // The guest has an account now, so none is left to bind.
             preferences::set("GUEST", logIn().guestId = 0);
             UISystemTips::SystemDlg("绑定成功", [](bool) {
                 preferences::set("BIND_GUEST", 1);
                 LoginRequestM::toDealWithGoBtn();
             });
             LoginCycle::cycleConnection();
         });
}

namespace {

void onLogIn(const Value& reply) {
    LogIn::Session& session = logIn().session;
    session.AccountId = config::ACCOUNT_ID = reply["accountId"].integer();
    session.Sid = reply["sid"].text();
    if (reply.has("deviceFirstFlag") && reply["deviceFirstFlag"].integer() != 1) {
        session.deviceFirstFlag = reply["deviceFirstFlag"].integer();
        AppCall::td_PageAction("PName_Login", "RegistDeviceServer");
    }
    if (reply.has("deviceEnFlag") && reply["deviceEnFlag"].integer() != 1) {
        session.deviceEnFlags = reply["deviceEnFlag"].integer();
        AppCall::td_PageAction("PName_Login", "RegistAccount");
    }
    AccountMemory::saveId(session.account.UserName, session.AccountId);
    LoginCycle::cycleConnection();
}

Value orNothing(const std::string& text) {
    return text.empty() ? Value() : Value(text);
}

}  // namespace

void steps::userCenterLogin() {
    const LogIn::Session& session = logIn().session;
    const auto& [userName, password] = session.account;
    send(Step::UserCenterLogin, getTips("loginlogintip"), config::LOGIN_URL,
         {{"uc_deviceId", deviceId()},
          {"uc_appId", config::APP_ID},
          {"uc_userName", userName},
          {"uc_psw", password},
          {"uc_sign", UserCenterRequest::sign({{"userName", userName}, {"psw", password}, {"appId", config::APP_ID}})},
          {"uc_channelId", config::CHANNEL_ID},
          {"uc_gid", orNothing(session.sdk.Gid)},
          {"uc_token", orNothing(session.sdk.ucToken)},
          {"sdk_jyuid", orNothing(session.sdk.Jyuid)}},
         onLogIn, onRefusedAccount);
}

void steps::submitData() {
    send(Step::SubmitData, getTips("提交数据"), config::SUBMIT_DATA_URL,
         Value::object(
             {{"appId", config::APP_ID}, {"deviceId", deviceId()}, {"createAccountId", logIn().session.AccountId}}),
         [](const Value&) { LoginCycle::cycleConnection(); });
}

void steps::fastEnroll() {
    send(Step::FastEnroll, getTips("快速注册请求"), config::FAST_REGISTER_URL,
         Value::object(
             {{"deviceId", deviceId()},
              {"appId", config::APP_ID},
              {"sign", UserCenterRequest::sign({{"channelId", config::CHANNEL_ID}, {"appId", config::APP_ID}})},
              {"channelId", config::CHANNEL_ID}}),
         [](const Value& reply) {
             LogIn& all = logIn();
             preferences::set("GUEST", all.guestId = reply["accountId"].integer());
             all.session.sdk = {"", reply["sdk_jyuid"].text(), ""};
             all.session.account = {reply["userName"].text(), reply["psw"].text()};
             runLogInNext();
             LoginCycle::cycleConnection();
         });
}

void steps::ordEnroll() {
    const auto& [userName, password] = logIn().session.account;
    send(
        Step::OrdEnroll, getTips("loginnormalregister"), config::REGISTRATION_URL,
        Value::object(
            {{"DeviceID", deviceId()},
             {"appId", config::APP_ID},
             {"userName", userName},
             {"psw", password},
             {"confirm", password},
             {"sign",
              UserCenterRequest::sign(
                  {{"userName", userName}, {"psw", password}, {"confirm", password}, {"appId", config::APP_ID}})},
             {"channelId", config::CHANNEL_ID}}),
        [](const Value&) { LoginCycle::cycleConnection(); }, onRefusedAccount);
}
