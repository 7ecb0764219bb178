#include "uikit/UIPopupWinController.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

using enum PopWinM::PopupType;

namespace {

constexpr float kSign = 0.82f;  // the size of signs in the text

TextStyle words(Color color = ccs::kInk, float size = 18) {
    return ccs::plain(size, color);
}

bool isInVipTable(int level) {
    return !DB::getTable("vipprop").find("ID", level).isNothing();
}

}  // namespace

struct UIPopupWinController::Goods {
    const char *title, *heap, *sign;
    const char* name;     // a prompt that says what is sold out
    const char* unit;     // a prompt for what has no sign, as in "10 more attempts"; with "_1" for a single one
    int offer, purchase;  // message numbers of the requests; 0 for what the server isn't asked
};

const UIPopupWinController::Goods& UIPopupWinController::goodsOf(PopWinM::PopupType type) {
    static constexpr Goods kGoods[] = {
        {"comm_buyGoldTitle_cn", "heap_coins", "comm_gold", "onlygold", nullptr, msgid_D_OPGOLDCOIN_REQ,
         msgid_D_BUYGOLDCOIN_REQ},
        {"comm_buyGemTitle_cn", "heap_gems", "comm_gem", "gem", nullptr, 0, 0},
        {"comm_buyStrength_cn", "heap_stamina", "comm_phy", "enphyonlytip", nullptr, msgid_P_OPBUYHY_REQ,
         msgid_P_BUYPHY_REQ},
        {"comm_buyTimes_cn", "heap_attempts", nullptr, "times", "attempt_chance", msgid_P_OPBUYCHAL_REQ,
         msgid_P_BUYCHAL_REQ},
        {"comm_buyTimes_cn", "heap_refreshes", nullptr, "refush_times", "refresh_chance", 0, msgid_P_BUYREFRESH_REQ},
    };
    return kGoods[type - 1];
}

void UIPopupWinController::onEnter() {
    const Goods& goods = goodsOf(type_);
    get<Sprite>("Title").setPicture(getLanguagePath(res::common(goods.title)));
    Node& heap = get<Sprite>("Heap");
    get<Sprite>("Heap").setPicture(res::common(goods.heap));
    heap.setY(heap.position().y + 30);
    heap.run(moveBy(0.2, {0, -30}).ease(Ease::BounceOut));
    onTap("CancelBtn", [this] { close(); });
    get<Button>("GoToBtn").setEnabled(false);

    if (goods.purchase) {
        listen(goods.purchase + 1, [this](const Value& reply) {
            if (!asked_) return;
            if (reply.has("RefreshNum")) UISystemTips::SystemTips("get_refush_times", {reply["RefreshNum"]});
            close();
        });
        listen<PurchaseRefused>([this, reply = goods.purchase + 1](const PurchaseRefused& refused) {
            if (asked_ && refused.messageId == reply) close();
        });
        // The answer was lost with the connection. What the purchase has brought comes with the player's state.
        listen<NetConnectEvent>([this] {
            if (asked_) close();
        });
        // The Soul Tree tells its refusals itself. What it refused for another reason than money can be tried again.
        listen<PopWinM::RefusalTold>([this] {
            if (std::exchange(asked_, false)) showOffer();
        });
    }
    const auto ask = [this] {
        if (!asked_) askForPrice();
    };
    if (type_ != BuyRefresh) return void(keepFresh(ask));
    listen(msgid_P_OPYGOD_ACK, ask);  // the tree itself asks the server
    ask();
}

void UIPopupWinController::askForPrice() {
    if (type_ == BuyGem) {
        const std::string reason = offer_.info.empty() ? getTips("you_gem_not_reset") : offer_.info;
        showNotice(joined(reason, ',', getTips("isgoto_recharge")));
        return setOk([this] {
            MenuM::buyMasory();
            close();
        });
    }
    if (type_ == BuyRefresh) {
        const PopWinM::RoomsAbove::Refreshes tree = PopWinM::above().refreshes();
        if (tree.unused > 0) return close();  // a new day has brought them for nothing
        const Value& level = DB::getTable("vipprop").find("ID", PlayerM::getVipLv());
        figures_.allowed = std::max(G_DEF::TREE_PURCHASES, level["BuyYgodRNum"].integer());
        figures_.bought = figures_.allowed - tree.left;
        figures_.gain = tree.perPurchase;
        figures_.price = tree.price(figures_.bought);
        return showOffer();
    }
    const int request = goodsOf(type_).offer;
    listen(request + 1, [this](const Value& reply) {
        if (asked_) return;
        figures_ = figuresIn(reply);
        showOffer();
    });
    NetController::sendMsg(request, requested());
}

/// What the requests for the price and for the purchase itself say.
Value UIPopupWinController::requested() const {
    if (type_ == BuyTimes) return {{"ID", offer_.ID}};
    if (type_ == BuyRefresh) return {{"Ext", 0}};
    if (type_ == BuyStrength) return Value::object({});
    return {{"PlayerID", Value(PlayerM::getPlayerId()).number()}};
}

UIPopupWinController::Figures UIPopupWinController::figuresIn(const Value& reply) const {
    const auto number = [&reply](const char* name) { return reply[name].integer(); };
    if (type_ == BuyGold) return {number("DiamondNum"), number("GoldCoinNum"), number("BuyNum"), number("MaxBuyNum")};
    if (type_ == BuyStrength) return {number("DiamondNum"), number("PHYNum"), number("BoughtNum"), number("CanBuyNum")};
    const Value& rule = DB::getTable("instancebaseprop").find("ID", PopWinM::above().instanceType());
    const int bought = number("BoughtChalNum");
    return {ListCell(rule["BuyChalGold"]).afterCount(bought).integer(), number("GetChalNum"), bought,
            number("CanBuyChalNum")};
}

RichText& UIPopupWinController::newText() {
    Node& place = get("TextPanel");
    place.removeChildren();
    RichText& text = place.add<RichText>(place.size().width, 6.0f);
    text.setAlign(AlignX::Center);
    text.setPosition(place.size().center());
    return text;
}

/// Makes a text smaller that is higher than its place, as after a long reason for the offer.
void UIPopupWinController::fitText(RichText& text) {
    text.setScale(std::min(1.0f, get("TextPanel").size().height / std::max(text.size().height, 1.0f)));
}

void UIPopupWinController::showOffer() {
    day_ = timing::date().day;
    const Goods& goods = goodsOf(type_);
    RichText& text = newText();
    std::string question = trim(getTips("popwinisuse")) + " ";
    if (!offer_.info.empty()) {
        // The reason and the question are one sentence, so the question begins with a small letter.
        text.text(punctuated(offer_.info, ','), words()).newLine();
        question.front() = static_cast<char>(std::tolower(static_cast<unsigned char>(question.front())));
    }
    text.text(question, words())
        .picture(res::common("comm_gem"), kSign)
        .text(fmt::format(" {} ", figures_.price), words(ccs::kNumberInk, 19))
        .text(trim(getTips("popwinbuy")) + " ", words());
    if (goods.sign) text.picture(res::common(goods.sign), kSign);
    std::string gain = (goods.sign ? " " : "") + std::to_string(figures_.gain);
    if (goods.unit)
        gain += getTips("popwinitemchatext") + getTips(goods.unit + std::string(figures_.gain == 1 ? "_1" : ""));
    text.text(punctuated(gain, '?'), words())
        .newLine()
        .text(bracketed(fmt::format("{} {}/{}", trim(getTips("popwintodaybuy")), figures_.bought, figures_.allowed)),
              words(ccs::kQuietInk, 16));
    fitText(text);
    setOk([this] { buy(); });
}

void UIPopupWinController::showNotice(const std::string& text) {
    fitText(newText().text(text, words()));
}

void UIPopupWinController::setOk(std::function<void()> function) {
    get("GoToBtn").setVisible(true);
    get<Button>("GoToBtn").setEnabled(true);
    if (offer_.unasked) touches::letLook(get("GoToBtn"));
    onTap("GoToBtn", std::move(function));
}

/// Prices rise with each purchase and begin anew each day, so an offer of yesterday is shown as it is today first.
void UIPopupWinController::buy() {
    if (day_ != timing::date().day) return type_ == BuyRefresh ? NetController::askAgain() : askForPrice();
    if (figures_.bought >= figures_.allowed) return showSoldOut();
    asked_ = true;
    get<Button>("GoToBtn").setEnabled(false);
    NetController::sendMsg(goodsOf(type_).purchase, requested());
}

void UIPopupWinController::showSoldOut() {
    touches::dropSecondTap();  // on the same button, it would close a notice that nobody has read
    offer_.unasked = false;    // the player has chosen to buy, so the notice closes at his first tap
    const std::string what = getTips(goodsOf(type_).name);
    get<Sprite>("Title").setPicture(getLanguagePath(res::common("smi_buyGemTitle_cn")));
    if (isInVipTable(PlayerM::getVipLv())) {
        showNotice(getTips("max_buy_times", {what}));
        return setOk([this] { close(); });
    }
    showNotice(getTips("popwintodaybuy") + what + getTips("popwinmaxtimecannotbuy"));
    get("GoToBtn").setVisible(false);
}
