// The mysterious shop: a few goods by chance, other ones at fixed hours or for diamonds.
#include "base/Clock.h"
#include "db/DB.h"
#include "db/DayHours.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Rewards.h"
#include "localworld/Shops.h"

namespace localworld {

namespace {

constexpr const char* kStock = "Shop";  // the player's entry: the goods, and when they came
constexpr Daily kRefreshes{"ShopRefreshes"};

const Value& rules() {
    return DB::getTable("shopprop")[1];
}
DayHours hours() {
    return DayHours(rules()["FreeRefreshTimePoints"]);
}

Value gridOf(const Value& offer) {
    const bool diamonds = offer["BuyGold"].integer() > 0;
    return {{"KindID", offer["ItemID"]},
            {"Num", offer["Num"]},
            {"Price", offer[diamonds ? "BuyGold" : "BuyCoin"]},
            {"PriceType", diamonds ? 1 : 0},
            {"Percent", offer["Percent"]}};
}

/// Puts other goods into the shop, each of them once.
void stock(Player& player) {
    const int level = player["Level"].integer();
    std::vector<Value> offers;
    for (const Value& offer : DB::getTable("shopitemprop"))
        if (offer["MinPlayerLevel"].integer() <= level && level <= offer["MaxPlayerLevel"].integer())
            offers.push_back(offer);
    Value goods = Value::list();
    for (int grid = rules()["ShowGridNum"].integer(); grid > 0 && !offers.empty(); --grid) {
        const Value drawn = drawOne(offers);
        goods.push(gridOf(drawn));
        std::erase(offers, drawn);
    }
    player.set(kStock, {{"Came", timing::calendar()}, {"Goods", goods}});
}

bool isOver(const Player& player) {
    return player[kStock]["Came"].number() < hours().last();
}

Value contents(const Player& player) {
    return {{"ItemInfo", player[kStock]["Goods"]},
            {"NARHour", hours().next()},
            {"RNum", kRefreshes.count(player)},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]}};
}

}  // namespace

ANSWER(msgid_P_OPSHOP_REQ) {
    if (isOver(player)) stock(player);
    return contents(player);
}

/// A player who would pay for new goods that he can have for free is told to look again.
ANSWER(msgid_P_RITEM_REQ) {
    if (isOver(player)) return refusal(errcode::shop_goods_changed);
    const int price = ListCell(rules()["RefreshGold"]).afterCount(kRefreshes.count(player)).integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    kRefreshes.add(player);
    stock(player);
    return contents(player);
}

ANSWER(msgid_P_BITEM_REQ) {
    if (isOver(player)) return refusal(errcode::shop_goods_changed);
    const int place = request["GridIdx"].integer();
    Value record = player[kStock];
    Value::List goods = record["Goods"].items();
    if (place < 1 || place > static_cast<int>(goods.size())) return refusal(errcode::goods_not_exist);
    Value& grid = goods[static_cast<std::size_t>(place - 1)];
    const int count = grid["Num"].integer();
    if (count == 0) return refusal(errcode::shop_goods_selled);
    const Kind money = grid["PriceType"].integer() == 0 ? Kind::Coin : Kind::Gold;
    const int price = discounted(grid["Price"].integer(), grid["Percent"].integer());
    if (const int missing = take(player, {{money, price}})) return refusal(missing);
    grant(player, {{Kind::Item, count, grid["KindID"].integer()}});
    grid.set("Num", 0);
    player.set(kStock, record.set("Goods", goods));
    return {{"GridIdx", place}, {"CurCoin", player["Coin"]}, {"CurGold", player["Gold"]}};
}

}  // namespace localworld
