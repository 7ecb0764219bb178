#include "startup/AppCall.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Preferences.h"
#include "login/LoginRequestM.h"
#include "login/ServerM.h"
#include "network/UIModalLayer.h"
#include "player/PlayerM.h"
#include "startup/Native.h"

#include <map>

namespace {

constexpr int kPurchaseWait = 9921;

enum RoleReport { ChooseServer = 1, CreatePlayer, EnterGame, LevelUp, ExitGame };

struct State {
    bool isInit = false, isLogin = false;
    std::string userID, token;
    std::map<std::string, std::function<void(const Value&)>, std::less<>> callTable;
    Owner listening;
};
State state;

void send(std::string_view method, Value params = Value::object({})) {
    native::side().CallApp(Value::object({{"methodName", method}, {"methodParams", std::move(params)}}).json());
}

void receive(const Value& text) {
    echoInfo("AppCall came");
    const Value message = Value::parse(text.text()).value_or(Value());
    auto known = state.callTable.find(message["methodName"].text());
    if (known != state.callTable.end()) known->second(message["methodParams"]);
}

void onLogin(const Value& params) {
    if (!params["isSuc"].truth()) return AppCall::forgetLogin();
    state.isLogin = true;
    state.userID = params["userID"].text();
    state.token = params["token"].text();
}

void onPaid(const Value&) {
    UIModalLayer::ChangeState(false, kPurchaseWait + 1);
    preferences::set("PRODUCT_ID", "0");
    preferences::flush();
}

void submitExtraData(RoleReport report) {
    const double now = std::floor(timing::calendar());
    send("submitExtraData", {{"dataType", report},
                             {"roleID", PlayerM::getPlayerId()},
                             {"roleName", PlayerM::getName()},
                             {"roleLevel", std::to_string(PlayerM::getPlayLevel())},
                             {"serverID", LoginRequestM::getServerId()},
                             {"serverName", ServerM::getCurServerName()},
                             {"moneyNum", PlayerM::getCoin()},
                             {"roleCreateTime", report == CreatePlayer ? now : 0},
                             {"roleLevelUpTime", report == LevelUp ? now : 0},
                             {"vip", std::to_string(PlayerM::getVipLv())},
                             {"extension", "1"}});
}

}  // namespace

void AppCall::init() {
    state.listening.endAll();
    state.isInit = false;
    forgetLogin();
    state.callTable.clear();
    regFunc("OnInitSuc", [](const Value&) { state.isInit = true; });
    regFunc("OnLoginSuc", onLogin);
    regFunc("OnLogout", [](const Value&) { echoInfo("the store logged the player out"); });
    regFunc("OnPaySuc", onPaid);
    native::observe(state.listening, "AppCall", receive);
}

void AppCall::regFunc(std::string_view name, std::function<void(const Value&)> handler) {
    if (!name.empty() && handler) state.callTable[std::string(name)] = std::move(handler);
}

void AppCall::requestLogin() {
    send("login");
}

void AppCall::startLogin() {
    state.isLogin ? LoginRequestM::dealAfterSDKLogin(state.userID, state.token) : requestLogin();
}

void AppCall::dropOut() {
    forgetLogin();
    send("logout");
    submitExtraData_ExitGame();
}

void AppCall::forgetLogin() {
    state.isLogin = false;
    state.userID.clear();
    state.token.clear();
}

bool AppCall::isLogin() {
    return state.isLogin;
}

void AppCall::pay(const Value& product, const std::string& extension) {
    if (!product.has("productId")) return;
    send("pay", {{"buyNum", 1},
                 {"coinNum", PlayerM::getCoin()},
                 {"price", product["price"]},
                 {"productId", product["productId"]},
                 {"productName", product["goodName"]},
                 {"productDesc", product["goodDesc"].text() + "，" + product["goodDesc2"].text()},
                 {"roleId", PlayerM::getPlayerId()},
                 {"roleName", PlayerM::getName()},
                 {"roleLevel", PlayerM::getPlayLevel()},
                 {"serverId", std::to_string(LoginRequestM::getServerId())},
                 {"serverName", ServerM::getCurServerName()},
                 {"vip", "vip" + std::to_string(PlayerM::getVipLv())},
                 {"extension", extension}});
}

void AppCall::submitExtraData_ChooseServer() {
    submitExtraData(ChooseServer);
}
void AppCall::submitExtraData_CreatePlayer() {
    submitExtraData(CreatePlayer);
}
void AppCall::submitExtraData_EnterGame() {
    submitExtraData(EnterGame);
}
void AppCall::submitExtraData_LevelUp() {
    submitExtraData(LevelUp);
}
void AppCall::submitExtraData_ExitGame() {
    submitExtraData(ExitGame);
}

void AppCall::td_Init(const std::string& appKey, const std::string& channelId) {
    send("td_Init", {{"appKey", appKey}, {"channelId", channelId}});
}
void AppCall::td_PageAction(std::string_view page, std::string_view action) {
    send("td_PageAction", {{"pageName", page}, {"action", action}});
}
void AppCall::td_SetAccount() {
    send("td_SetAccount", {{"accountId", LoginRequestM::getCountId()},
                           {"accountName", LoginRequestM::getUserName()},
                           {"level", PlayerM::getPlayLevel()},
                           {"age", 0},
                           {"gameServer", ServerM::getCurServerName()}});
}
void AppCall::td_SetLevel() {
    send("td_SetLevel", {{"level", PlayerM::getPlayLevel()}});
}
