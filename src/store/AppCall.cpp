#include "store/AppCall.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "store/Native.h"

#include <map>

namespace {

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

void onNotPaid(const Value&) {
    AppCall::above().purchaseEnded();
}

void submitExtraData(RoleReport report) {
    const double now = std::floor(timing::calendar());
    const AppCall::Role role = AppCall::above().role();
    send("submitExtraData", {{"dataType", report},
                             {"roleID", role.id},
                             {"roleName", role.name},
                             {"roleLevel", std::to_string(role.level)},
                             {"serverID", role.serverId},
                             {"serverName", role.serverName},
                             {"moneyNum", role.coins},
                             {"roleCreateTime", report == CreatePlayer ? now : 0},
                             {"roleLevelUpTime", report == LevelUp ? now : 0},
                             {"vip", std::to_string(role.vip)},
                             {"extension", "1"}});
}

}  // namespace

AppCall::RoomsAbove& AppCall::above() {
    static RoomsAbove rooms;
    return rooms;
}

void AppCall::init() {
    state.listening.endAll();
    state.isInit = false;
    forgetLogin();
    state.callTable.clear();
    regFunc("OnInitSuc", [](const Value&) { state.isInit = true; });
    regFunc("OnLoginSuc", onLogin);
    regFunc("OnLogout", [](const Value&) { echoInfo("the store logged the player out"); });
    regFunc("OnPaySuc", onNotPaid);
    native::observe(state.listening, "AppCall", receive);
}

void AppCall::regFunc(std::string_view name, std::function<void(const Value&)> handler) {
    if (!name.empty() && handler) state.callTable[std::string(name)] = std::move(handler);
}

void AppCall::requestLogin() {
    send("login");
}

void AppCall::startLogin() {
    state.isLogin ? above().loggedIn(state.userID, state.token) : requestLogin();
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
    const Role role = above().role();
    send("pay", {{"buyNum", 1},
                 {"coinNum", role.coins},
                 {"price", product["price"]},
                 {"productId", product["productId"]},
                 {"productName", product["goodName"]},
                 {"productDesc", product["goodDesc"].text() + "，" + product["goodDesc2"].text()},
                 {"roleId", role.id},
                 {"roleName", role.name},
                 {"roleLevel", role.level},
                 {"serverId", std::to_string(role.serverId)},
                 {"serverName", role.serverName},
                 {"vip", "vip" + std::to_string(role.vip)},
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
    const Role role = above().role();
    send("td_SetAccount", {{"accountId", role.accountId},
                           {"accountName", role.accountName},
                           {"level", role.level},
                           {"age", 0},
                           {"gameServer", role.serverName}});
}
void AppCall::td_SetLevel() {
    send("td_SetLevel", {{"level", above().role().level}});
}
