#include "recharge/RechargM.h"

#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Preferences.h"
#include "login/LoginRequestM.h"
#include "login/UserCenterRequest.h"
#include "player/PlayerM.h"
#include "recharge/PurchaseWait.h"
#include "recharge/Receipts.h"
#include "store/AppCall.h"
#include "store/Native.h"

#include <algorithm>

namespace {

constexpr const char *kPending = "PRODUCT_ID", *kBuyer = "PRODUCT_BUYER", *kNone = "0";

struct State {
    std::vector<VipGood> goods;
    std::string productId = kNone, buyer;
    bool atStore = false;  // the store was asked for that product, and hasn't answered yet
    Handle listing;
};
State state;
Owner started;

VipGood readGood(const Value& told) {
    return {.productId = told["productId"].text(),
            .price = told["price"].number(),
            .goodName = told["goodName"].text(),
            .goodDesc = told["goodDesc"].text(),
            .goodDesc2 = told["goodDesc2"].text(),
            .icon = told["icon"].text(),
            .monthFlag = told["monthFlag"].integer(),
            .wasBought = told.has("firstFlag") && told["firstFlag"].integer() == 0,
            .isRecommend = told["isRecommend"].integer() == 1};
}

void goToStore(const VipGood& good) {
    RechargM::setProductID(good.productId);
    state.atStore = true;
    AppCall::pay({{"productId", good.productId},
                  {"price", good.price},
                  {"goodName", good.goodName},
                  {"goodDesc", good.goodDesc},
                  {"goodDesc2", good.goodDesc2}});
}

void onPaid(const Value& notice) {
    // The store also hands over older receipts again whenever the player comes back to the city.
    if (Receipts::add(notice["receipt"].text(), state.productId, state.buyer)) state.atStore = false;
}

void onComplete(const Value&) {
    // The end of an older purchase doesn't end the one for which the player is at the store now.
    const bool older = Receipts::wasClosed();
    if (!older || !state.atStore) RechargM::purchaseEnded();
}

}  // namespace

void RechargM::init() {
    state = {};
    state.productId = preferences::text(kPending, kNone);
    // Another player may have left the game before the store answered him.
    state.buyer = state.productId == kNone ? PlayerM::getPlayerId() : preferences::text(kBuyer);
    Receipts::init();
    native::observe(started, "IapResult", onPaid);
    native::observe(started, "IapComplete", onComplete);
}

void RechargM::cleanup() {
    started.endAll();
    Receipts::cleanup();
    purchaseWait(false);
}

void RechargM::buy(const std::string& productId) {
    // The store's answer doesn't name the product, so there is one purchase at a time.
    if (state.atStore) return UISystemTips::SystemTips("recharge_at_store");
    purchaseWait(true);
    if (const VipGood* good = getDB(productId)) return goToStore(*good);
    state.listing.end();
    state.listing = requestList(started, [productId](const std::vector<VipGood>* goods) {
        if (goods) setVipGoodProp(*goods);
        if (const VipGood* good = getDB(productId)) return goToStore(*good);
        purchaseWait(false);
        UISystemTips::SystemTips(goods ? "recharge_not_sold" : "recharge_no_list");
    });
}

void RechargM::purchaseEnded() {
    state.atStore = false;
    purchaseWait(false);
    setProductID(kNone);
}

Handle RechargM::requestList(Owner& asks, std::function<void(const std::vector<VipGood>*)> done) {
    const Value platform = config::PLATFORM_ID, channel = config::CHANNEL_ID, app = config::APP_ID;
    const Value fields = Value::object(
        {{"serverId", LoginRequestM::getServerId()},
         {"accountId", std::max(LoginRequestM::getCountId(), 0)},
         {"platform", platform},
         {"appId", app},
         {"channelId", channel},
         {"sign", UserCenterRequest::sign({{"platform", platform}, {"channelId", channel}, {"appId", app}})}});
    return UserCenterRequest::send(config::VIP_LIST, fields, asks,
                                   [done = std::move(done)](const UserCenterRequest::Answer& answer) {
                                       if (!answer.ok()) return done(nullptr);
                                       std::vector<VipGood> goods;
                                       for (const Value& told : (*answer.reply)["goodList"].items())
                                           goods.push_back(readGood(told));
                                       done(&goods);
                                   });
}

void RechargM::setVipGoodProp(std::vector<VipGood> goods) {
    state.goods = std::move(goods);
}

const VipGood* RechargM::getDB(const std::string& productId) {
    const auto found = std::ranges::find(state.goods, productId, &VipGood::productId);
    return found == state.goods.end() ? nullptr : &*found;
}

const std::string& RechargM::getProductID() {
    return state.productId;
}

void RechargM::setProductID(const std::string& productId) {
    state.productId = productId;
    state.buyer = PlayerM::getPlayerId();
    preferences::set(kPending, productId);
    preferences::set(kBuyer, state.buyer);
    preferences::flush();
}
