#include "recharge/Receipts.h"

#include "base/Digest.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Preferences.h"
#include "engine/Timers.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "login/UserCenterRequest.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "recharge/PurchaseWait.h"
#include "recharge/RechargM.h"
#include "store/Native.h"

#include <algorithm>
#include <deque>

namespace {

constexpr double kPauses[] = {2, 10, 30};  // seconds between the checks of a receipt
constexpr int kMostChecks = 4;
constexpr double kPatience = 30;
constexpr const char* kProducts = "RECEIPTS";  // the product of each open receipt, by the receipt's digest

enum Result { Accepted = 1, KnownAlready = -4, BadData = -1, NotRecorded = -2, StoreSilent = -3, SystemError = 99 };

struct Receipt {
    std::string text, productId;
};
struct State {
    std::deque<Receipt> line;  // the first one is being checked
    int checks = 0;            // of that one
    int closing = 0;           // purchases whose end the store hasn't told yet
};
State state;
Owner started;

Value products() {
    return Value::parse(preferences::text(kProducts)).value_or(Value());
}

void keepProducts(const Value& products) {
    preferences::set(kProducts, products.json());
    preferences::flush();
}

/// What was bought with a receipt. The store may hand it over again after a crash, when another purchase is under way.
std::string productOf(const std::string& receipt, const std::string& pending) {
    const std::string key = digest::sha256(receipt);
    Value known = products();
    if (!known.has(key)) keepProducts(known.set(key, pending));
    return known[key].text();
}

const char* reasonOf(int result) {
    switch (result) {
        case BadData:
            return "data_verification_fail";
        case NotRecorded:
            return "game_callback_fail";
        case StoreSilent:
            return "verification_unresponse";
        case SystemError:
            return "system_errors";
        default:
            return nullptr;
    }
}

void tell(const char* prompt) {
    UISystemTips::SystemTips(punctuated(getTips(prompt), '!'));
}

void check();

void accept(const char* prompt) {
    const Receipt done = state.line.front();
    state.line.pop_front();
    state.checks = 0;
    tell(prompt);
    keepProducts(products().set(digest::sha256(done.text), nullptr));
    ++state.closing;
    native::side().QVComplete();
    NotificationCenter::postEvent(OnBuyMonthCardResult{done.productId});
    if (!state.line.empty()) check();
}

void giveUp() {
    UISystemTips::SystemDlg(punctuated(getTips("later_for_recharge_relogin"), '!'), [](bool) { game::exit(); },
                            {.stays = true});
}

void onAnswer(const UserCenterRequest::Answer& answer) {
    purchaseWait(false);
    const int result = answer.reply ? (*answer.reply)["resultCode"].integer() : 0;
    if (result == Accepted) return accept("recharge_successful");
    if (result == KnownAlready) return accept("recharge_complete");
    if (const char* reason = reasonOf(result)) tell(reason);
    if (state.checks == kMostChecks) return giveUp();
    timers::after(started, kPauses[state.checks - 1], check);
}

void check() {
    ++state.checks;
    purchaseWait(true);
    const Receipt& receipt = state.line.front();
    const Value fields = Value::object({{"gold", PlayerM::getGold()},
                                        {"productId", receipt.productId},
                                        {"receipt", receipt.text},
                                        {"serverId", LoginRequestM::getServerId()},
                                        {"userId", std::max(LoginRequestM::getCountId(), 0)},
                                        {"playId", PlayerM::getPlayerId()},
                                        {"appId", config::APP_ID},
                                        {"channelId", config::CHANNEL_ID}});
    UserCenterRequest::send(config::IAP_Address, fields, started, onAnswer, kPatience);
}

}  // namespace

void Receipts::init() {
    state = {};
}

void Receipts::cleanup() {
    started.endAll();
}

void Receipts::add(const std::string& receipt, const std::string& productId) {
    const bool waits =
        std::any_of(state.line.begin(), state.line.end(), [&](const Receipt& known) { return known.text == receipt; });
    if (receipt.empty() || waits) return;
    state.line.push_back({receipt, productOf(receipt, productId)});
    if (state.line.size() == 1) check();
}

bool Receipts::wasClosed() {
    if (state.closing == 0) return false;
    --state.closing;
    return true;
}
