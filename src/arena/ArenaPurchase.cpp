#include "arena/ArenaPurchase.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPanel.h"
#include "arena/ArenaRules.h"
#include "base/Clock.h"
#include "dialogs/UISystemTips.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

namespace {

void sell(Node& arena) {
    const int number = ArenaM::getBuyedNum();
    if (number == 0) return;  // the server hasn't told yet how many were bought
    const std::optional<int> price = ArenaM::getGoldByNum(number);
    if (!price) return UISystemTips::SystemTips("gem_is_null");
    if (PlayerM::getGold() < *price) return PopWinM::JudgeMoney(errcode::gold_not_enough);
    if (number > ArenaM::getMaxBuyNum()) return UISystemTips::SystemTips("buyamountdone");
    openPanel<ArenaPurchase>(arena, *price);
}

}  // namespace

/// Sends the request with which the city marks the arena, because the arena's own one would bring other rivals.
void whenNoneLeft(Behavior& arena, std::function<void()> function) {
    const auto answered = std::make_shared<Handle>();
    const auto answer = [answered, function = std::move(function)](const Reply& reply) {
        const auto call = function;  // ending the listener destroys what it holds
        const bool canFight = reply.ok() && reply["IsPrompt"].integer() == 1;
        answered->end();
        canFight ? NetController::askAgain() : call();
    };
    *answered = arena.on(msgid_P_TOCHLG_PROMPT_ACK, answer, answer);
    NetController::sendMsg(msgid_P_TOCHLG_PROMPT_REQ);
}

void offerAttempts(Behavior& arena) {
    whenNoneLeft(arena, [&screen = arena.root()] { sell(screen); });
}

void ArenaPurchase::onEnter() {
    get<RichText>("Question")
        .text(getTips("arenaispay"), ccs::plain(18, ccs::kInk))
        .picture(res::common("comm_gem"), 0.82f)
        .text(fmt::format(" {} ", price_), ccs::plain(19, ccs::kNumberInk))
        .text(getTips("buy"), ccs::plain(18, ccs::kInk))
        .text(std::to_string(ArenaM::getChaMax()), ccs::plain(19, ccs::kNumberInk))
        .text(getTips("popwinitemchatext") + punctuated(getTips("arenachance"), '?'), ccs::plain(18, ccs::kInk))
        .newLine()
        .text(bracketed(
                  fmt::format("{}{}/{}", getTips("popwintodaybuy"), ArenaM::getBuyedNum() - 1, ArenaM::getMaxBuyNum())),
              ccs::plain(16, ccs::kQuietInk));
    listen(msgid_P_OPENRACE_ACK, [this] {
        if (ArenaM::getChaAmount() > 0) root().remove();  // a new day has brought him fights for nothing
    });
    onTap("OkBtn", [this, day = timing::date().day] {
        day == timing::date().day ? NetController::sendMsg(msgid_P_BUY_CHLG_REQ) : NetController::askAgain();
        root().remove();
    });
    onBack("CancelBtn", [this] { closePanel(*this); });
}
