#include "store/DesktopSide.h"

#include "base/Digest.h"
#include "base/Ids.h"
#include "dialogs/UISystemTips.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "store/PayWindow.h"

namespace {

constexpr std::size_t kRecords = 200;
constexpr double kLate = 25;  // seconds, more than the game waits with its cover on
constexpr const char* kPurchases = "STORE_PURCHASES";

std::string customer() {
    return "user-" + device::id();
}
std::string guest() {
    return "guest-" + device::id();
}

/// The purchases that were paid and not closed, the oldest first. They outlive the program.
Value::List openPurchases() {
    return Value::parse(preferences::text(kPurchases)).value_or(Value()).items();
}
void keepPurchases(Value::List purchases) {
    preferences::set(kPurchases, Value(std::move(purchases)).json());
    preferences::flush();
}

}  // namespace

DesktopSide::DesktopSide(const Value& settings) : storeKey_(settings["STORE_KEY"].text()) {
    const std::string ending = settings["STORE_LOGIN"].text();
    if (ending == "cancel") login = Ending::Cancel;
    if (ending == "failure") login = Ending::Failure;
    const std::string payment = settings["STORE_PAYMENT"].text();
    if (payment == "failure") payCode = Failed;
    if (payment == "late") payDelay = kLate;
}

void DesktopSide::CallApp(const std::string& message) {
    const Value request = Value::parse(message).value_or(Value());
    const std::string method = request["methodName"].text();
    record(request);
    if (method == "td_Init") answer("OnInitSuc", Value::object({}));
    if (method == "login") showLogin();
    if (method == "logout") answer("OnLogout", Value::object({}));
    if (method == "pay") sell(request["methodParams"]);
}

void DesktopSide::showLogin() {
    if (login == Ending::User) return logInUser();
    if (login == Ending::Cancel) return later("UndoLink", {});
    answer("OnLoginSuc", {{"isSuc", false}});
}

void DesktopSide::logInUser() {
    const std::string user = customer();
    answer("OnLoginSuc", {{"userID", user}, {"token", token(user)}, {"isSwitchAccount", false}, {"isSuc", true}});
}

void DesktopSide::activateGuest(const std::string& userName, const std::string&) {
    record({{"methodName", "activateGuest"}});
    logInUser();
    later("bindAccount", {{"userName", userName.empty() ? customer() : userName}, {"userId", customer()}});
}

void DesktopSide::guestLogin() {
    record({{"methodName", "guestLogin"}});
    const std::string user = guest();
    later("LoginLink", {{"userId", user}, {"token", token(user)}, {"userName", user}, {"gameId", "guest"}});
}

void DesktopSide::loginStatus(int errCode) {
    record({{"methodName", "loginStatus"}, {"errCode", errCode}});
}

void DesktopSide::setSDKUserInfo(const std::string& userId, const std::string&) {
    record({{"methodName", "setSDKUserInfo"}, {"userId", userId}});
}

void DesktopSide::sell(const Value& order) {
    PayWindow::open(owner_, order["productName"].text(), [this, order](bool agreed) {
        if (!agreed) return answer("OnPaySuc", {{"payCode", Cancelled}});
        timers::after(owner_, payDelay, [this, order] { settle(order); });
    });
}

void DesktopSide::settle(const Value& order) {
    if (payCode != Paid) {
        if (payCode == Failed) UISystemTips::SystemTips("store_failed");
        return answer("OnPaySuc", {{"payCode", payCode}});
    }
    Value::List purchases = openPurchases();
    purchases.push_back({{"order", genUUID()}, {"productId", order["productId"]}, {"roleId", order["roleId"]}});
    keepPurchases(std::move(purchases));
    startPurchases();
}

void DesktopSide::startPurchases() {
    timers::after(owner_, 0, [this] { deliver(); });
}

void DesktopSide::deliver() {
    for (const Value& purchase : openPurchases())
        native::notify("IapResult", {{"code", Paid}, {"receipt", receiptFor(purchase)}});
}

/// Writes what was bought for whom, and a proof that this store has written it.
std::string DesktopSide::receiptFor(const Value& purchase) const {
    const std::string text = purchase.json();
    return digest::keyed(storeKey_, text) + text;
}

void DesktopSide::QVComplete(const std::string& receipt) {
    record({{"methodName", "QVComplete"}});
    Value::List purchases = openPurchases();
    std::erase_if(purchases, [&](const Value& purchase) { return receiptFor(purchase) == receipt; });
    keepPurchases(std::move(purchases));
    later("IapComplete", {});
}

DeviceFacts DesktopSide::device() {
    return {device::id(), {}, device::osVersion(), device::model(), {}};
}

void DesktopSide::exitGame() {
    stage::quit();
}

void DesktopSide::shareLink(const std::string& text) {
    device::copy(text);
    native::notify("LinkCopied");
}

void DesktopSide::answer(std::string_view method, Value params) {
    const Value message = Value::object({{"methodName", method}, {"methodParams", std::move(params)}});
    later("AppCall", message.json());
}

void DesktopSide::later(std::string_view notice, Value values) {
    timers::after(owner_, 0,
                  [name = std::string(notice), values = std::move(values)] { native::notify(name, values); });
}

void DesktopSide::record(Value request) {
    Value params = request["methodParams"];
    if (params.has("appKey")) request.set("methodParams", params.set("appKey", nullptr));
    records_.push_back(std::move(request));
    if (records_.size() > kRecords) records_.pop_front();
}

std::string DesktopSide::token(const std::string& userId) const {
    return digest::keyed(storeKey_, userId);
}
