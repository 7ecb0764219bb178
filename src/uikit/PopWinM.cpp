#include "uikit/PopWinM.h"

#include "base/Text.h"
#include "dialogs/UISystemTips.h"
#include "engine/RichText.h"
#include "framework/NotificationCenter.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/UIPopupWinController.h"

namespace {

Owner started;

/// Tells over the scene what a purchase of coins has brought.
void showCoins(const Value& reply) {
    constexpr float kY = 480, kScale = 0.82f;
    Sprite& ground = SceneM::curScene().add<Sprite>(res::common("comm_suspensionBox2"));
    ground.setName("CoinTip");
    ground.setPosition(480, kY);
    ground.setZ(Opening::kOverWindows);
    RichText& text = ground.add<RichText>();
    const auto words = [](Color color) { return ccs::outlined(20, color); };
    text.text(trim(getTips("use")) + " ", words(ccs::COLOR_G_YELLOW))
        .text(reply["DiamondNum"].text() + " ", words(ccs::COLOR_G_BLUE))
        .picture(res::common("comm_gem"), kScale)
        .text("  " + getTips("get_soul") + " ", words(ccs::COLOR_G_YELLOW))
        .picture(res::common("comm_gold"), kScale)
        .text(" " + reply["GoldGoinNum"].text(), words(ccs::COLOR_WHITE));
    if (reply["RateFlag"].integer() == 1)
        text.text(fmt::format("   {} X {}", trim(getTips("crit")), reply["RateStr"].text()),
                  words(ccs::COLOR_G_PURPLE));
    text.setPosition(ground.size().center());
    ground.setOpacity(0);
    ground.run(sequence({fadeIn(0.3), delay(3), fadeOut(0.3), removeSelf()}));
}

void onCoins(const Reply& reply) {
    showCoins(reply.data);
    PlayerM::setCoin(reply["TotalGoldCoin"]);
    PlayerM::setGold(reply["TotalDiamond"]);
    PlayerM::notifyPanelUpdate();
    NetController::tell(reply);
}

void onBought(const Reply& reply) {
    if (reply.id == msgid_P_BUYCHAL_ACK) UISystemTips::SystemTips("get_num_chance", {reply["GetChalNumCur"].integer()});
    NetController::tell(reply);
    NotificationCenter::postEvent(ShContentDate{});
}

/// Says what the money would have been for, and sells the money.
void onPurchaseRefused(const Reply& reply) {
    NotificationCenter::postEvent(PurchaseRefused{reply.id});
    const char* deed = reply.id == msgid_D_BUYGOLDCOIN_ACK ? "popwinbuygolditem"
                       : reply.id == msgid_P_BUYPHY_ACK    ? "popwinbuyphyitem"
                                                           : "buy";
    PopWinM::JudgeMoneyFor(reply.errCode(), getTips(deed));
}

const NetController::Handlers kHandlers{
    {msgid_D_OPGOLDCOIN_ACK, NetController::tell},     {msgid_P_OPBUYHY_ACK, NetController::tell},
    {msgid_P_OPBUYCHAL_ACK, NetController::tell},      {msgid_D_BUYGOLDCOIN_ACK, onCoins, onPurchaseRefused},
    {msgid_P_BUYPHY_ACK, onBought, onPurchaseRefused}, {msgid_P_BUYCHAL_ACK, onBought, onPurchaseRefused}};

}  // namespace

void PopWinM::init() {
    NetController::registerMsg(started, kHandlers);
}

void PopWinM::cleanup() {
    started.endAll();
}

void PopWinM::JudgeMoney(int errCode, const std::string& leadIn) {
    switch (errCode) {
        case errcode::gold_not_enough:
            return open(BuyGem, {.info = leadIn, .unasked = true});
        case errcode::coin_not_enough:
            return open(BuyGold, {.info = leadIn, .unasked = true});
        case errcode::not_enough_phy:
            return open(BuyStrength, {.info = leadIn, .unasked = true});
    }
    UISystemTips::SystemTips(errCode);
    NotificationCenter::postEvent(RefusalTold{});
}

void PopWinM::JudgeMoneyFor(int errCode, const std::string& deed) {
    const bool diamonds = errCode == errcode::gold_not_enough;
    JudgeMoney(errCode, trim(getTips(diamonds ? "gem_not_enough_to" : "gold_not_enough_to") + deed));
}

void PopWinM::open(PopupType type, const Offer& offer) {
    SceneM::openAnew<UIPopupWinController>(type, offer);
}

PopWinM::RoomsAbove& PopWinM::above() {
    static RoomsAbove one;
    return one;
}
