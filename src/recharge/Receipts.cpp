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
#include <iterator>
#include <vector>

namespace {

constexpr double kPauses[] = {0, 2, 10, 30};  // seconds before a receipt's first check, its second, ...
constexpr int kMostChecks = std::size(kPauses);
constexpr double kPatience = 30;
constexpr const char* kNotes = "RECEIPTS";  // what must be known of each open receipt, by the receipt's digest

enum Result { Accepted = 1, KnownAlready = -4, BadData = -1, NotRecorded = -2, StoreSilent = -3, SystemError = 99 };

struct Receipt {
    std::string text, productId;
    int checks = 0;
};
struct State {
    std::vector<Receipt> open;  // in the order in which they were paid
    bool checking = false;
    Handle pause;     // before the next check
    int closing = 0;  // purchases whose end the store hasn't told yet
};
State state;
Owner started;

Value noteOf(const std::string& receipt) {
    return Value::parse(preferences::text(kNotes)).value_or(Value())[digest::sha256(receipt)];
}

/// A note outlives the program. Setting it to nothing removes it.
void setNote(const std::string& receipt, const Value& note) {
    Value notes = Value::parse(preferences::text(kNotes)).value_or(Value());
    preferences::set(kNotes, notes.set(digest::sha256(receipt), note).json());
    preferences::flush();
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

Receipt* find(const std::string& text) {
    const auto found = std::ranges::find(state.open, text, &Receipt::text);
    return found == state.open.end() ? nullptr : &*found;
}

/// The receipt that was checked least often, so that one that can't be confirmed doesn't hold up the others.
Receipt& next() {
    return *std::ranges::min_element(state.open, {}, &Receipt::checks);
}

void check();

void goOn() {
    state.pause.end();
    if (state.checking || state.open.empty() || next().checks == kMostChecks) return;
    state.pause = timers::after(started, kPauses[next().checks], check);
}

void accept(const std::string& receipt, const char* prompt) {
    const std::string productId = find(receipt)->productId;
    std::erase_if(state.open, [&](const Receipt& open) { return open.text == receipt; });
    tell(prompt);
    ++state.closing;
    native::side().QVComplete(receipt);
    setNote(receipt, nullptr);
    NotificationCenter::postEvent(OnBuyMonthCardResult{productId});
}

/// Sends the player to another log-in, but only once for each receipt. One that can never be confirmed would keep him
/// out of the game otherwise.
void giveUp(const std::string& receipt) {
    Value note = noteOf(receipt);
    if (note["givenUp"].truth()) return tell("later_for_recharge_relogin");
    setNote(receipt, note.set("givenUp", true));
    UISystemTips::SystemDlg(punctuated(getTips("later_for_recharge_relogin"), '!'), [](bool) { game::exit(); },
                            {.stays = true});
}

void onAnswer(const std::string& receipt, const UserCenterRequest::Answer& answer) {
    state.checking = false;
    purchaseWait(false);
    const int result = answer.reply ? (*answer.reply)["resultCode"].integer() : 0;
    if (result == Accepted) {
        accept(receipt, "recharge_successful");
    } else if (result == KnownAlready) {
        accept(receipt, "recharge_complete");
    } else {
        if (const char* reason = reasonOf(result)) tell(reason);
        if (find(receipt)->checks == kMostChecks) giveUp(receipt);
    }
    goOn();
}

void check() {
    Receipt& receipt = next();
    ++receipt.checks;
    state.checking = true;
    purchaseWait(true);
    const Value fields = Value::object({{"gold", PlayerM::getGold()},
                                        {"productId", receipt.productId},
                                        {"receipt", receipt.text},
                                        {"serverId", LoginRequestM::getServerId()},
                                        {"userId", std::max(LoginRequestM::getCountId(), 0)},
                                        {"playId", Value(PlayerM::getPlayerId()).whole()},
                                        {"appId", config::APP_ID},
                                        {"channelId", config::CHANNEL_ID}});
    UserCenterRequest::send(
        config::IAP_Address, fields, started,
        [text = receipt.text](const UserCenterRequest::Answer& answer) { onAnswer(text, answer); }, kPatience);
}

}  // namespace

void Receipts::init() {
    state = {};
}

void Receipts::cleanup() {
    started.endAll();
}

bool Receipts::add(const std::string& receipt, const std::string& productId, const std::string& buyer) {
    if (receipt.empty() || find(receipt)) return false;
    if (noteOf(receipt).isNothing()) setNote(receipt, {{"productId", productId}, {"buyer", buyer}});
    const Value note = noteOf(receipt);
    if (note["buyer"].text() != PlayerM::getPlayerId()) return false;
    state.open.push_back({receipt, note["productId"].text()});
    goOn();
    return true;
}

bool Receipts::wasClosed() {
    if (state.closing == 0) return false;
    --state.closing;
    return true;
}
