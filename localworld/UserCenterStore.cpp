// What the user centre knows of the store: the products on sale, and whether a receipt is good.

#include "base/Digest.h"
#include "localworld/People.h"
#include "localworld/Recharge.h"
#include "localworld/UserCenter.h"

namespace localworld {

namespace {

constexpr std::size_t kProof = 64;  // the digits with which the store proves that it has written a receipt
constexpr const char* kOrders = "PaidOrders";

enum ReceiptResult { Accepted = 1, KnownAlready = -4, BadData = -1 };

Value listed(const World& world, const Product& product, const Player* buyer) {
    const auto counted = [&](const char* chinese, const char* english, int number) {
        return fmt::format(fmt::runtime(said(world, chinese, english)), number);
    };
    Value good = {{"productId", product.id},
                  {"price", product.yuan},
                  {"icon", product.icon},
                  {"isRecommend", product.recommended ? 1 : 0},
                  {"monthFlag", product.monthCard ? 1 : 0},
                  {"firstFlag", buyer && hasBought(*buyer, product) ? 0 : 1}};
    const std::string price = counted(" {}元", " ¥{}", product.yuan);
    if (product.monthCard)
        return good.set("goodName", said(world, "(月卡)", "(Month card)") + price)
            .set("goodDesc", said(world, "到活动里领取(1500)", "At once, in Events (1500)"))
            .set("goodDesc2", said(world, "每天再领(500)", "Every day (500)"));
    return good.set("goodName", counted("({}钻石)", "({} diamonds)", product.diamonds) + price)
        .set("goodDesc", counted("首次购买多送({})", "First time (+{})", product.diamonds))
        .set("goodDesc2", said(world, "付款后马上到账", "Yours at once"));
}

}  // namespace

Value UserCenter::listGoods(const Value& param) {
    const Player* buyer = nullptr;
    for (const auto& [id, player] : world_.players)
        if (player.account == param["accountId"].integer() && player.zone() == param["serverId"].integer())
            buyer = &player;
    Value goods = Value::list();
    for (const Product& product : products()) goods.push(listed(world_, product, buyer));
    return {{"goodList", goods}};
}

/// Credits the player for whom the store was paid, whoever brings the receipt, and each order once.
Value UserCenter::checkReceipt(const Value& param) {
    const std::string receipt = param["receipt"].text(), text = receipt.substr(std::min(kProof, receipt.size()));
    if (receipt != digest::keyed(keys_.store, text) + text) return {{"resultCode", BadData}};
    const Value paid = Value::parse(text).value_or(Value());
    const std::string order = paid["order"].text();
    const auto player = world_.players.find(paid["roleId"].integer());
    const Product* product = findProduct(paid["productId"].text());
    // An order that nobody can be credited for any more counts as settled, so that the store forgets it.
    if (world_.shared(kOrders).has(order) || player == world_.players.end() || !product)
        return {{"resultCode", KnownAlready}};
    world_.setShared(kOrders, Value(world_.shared(kOrders)).set(order, player->first));
    credit(player->second, *product);
    return {{"resultCode", Accepted}};
}

}  // namespace localworld
