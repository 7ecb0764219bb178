// The props store: what it sells stands in a table, with how many of each a player can buy a day.
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"
#include "localworld/Shops.h"

#include <string>

namespace localworld {

namespace {

/// Counts a day's purchases of some goods.
std::string counterOf(int goods) {
    return "Bought" + std::to_string(goods);
}
int boughtToday(const Player& player, int goods) {
    return Daily{counterOf(goods)}.count(player);
}

}  // namespace

ANSWER(msgid_P_OPSTORE_REQ) {
    Value goods = Value::list(), bought = Value::list();
    for (const Value& row : DB::getTable("storeitemprop")) {
        const bool diamonds = row["BuyGold"].integer() > 0;
        const int id = row["ItemID"].integer(), count = boughtToday(player, id);
        Value entry = row;
        entry.set("GoodID", id);
        entry.set("Price", row[diamonds ? "BuyGold" : "BuyCoin"]);
        entry.set("PriceType", diamonds ? 1 : 0);
        for (const char* column : {"ItemID", "BuyCoin", "BuyGold"}) entry.set(column, {});
        goods.push(entry);
        if (count > 0) bought.push({{"GoodID", id}, {"BuyNum", count}});
    }
    return {{"PropItemInfo", goods}, {"ItemInfo", bought}};
}

ANSWER(msgid_P_STORE_BUY_REQ) {
    const int id = request["ItemID"].integer(), count = request["BuyNum"].integer();
    const Value& row = DB::getTable("storeitemprop").find("ItemID", id);
    if (row.isNothing() || count < 1) return refusal(errcode::goods_not_exist);
    if (player["Level"].integer() < row["NeedLevel"].integer()) return refusal(errcode::team_level_not_enough);
    if (count > row["CoinNum"].integer() - boughtToday(player, id)) return refusal(errcode::shop_buy_limit);
    const bool diamonds = row["BuyGold"].integer() > 0;
    const int price = discounted(row[diamonds ? "BuyGold" : "BuyCoin"].integer(), row["Percent"].integer(), count);
    if (const int missing = take(player, {{diamonds ? Kind::Gold : Kind::Coin, price}})) return refusal(missing);
    Daily{counterOf(id)}.add(player, count);
    grant(player, {{Kind::Item, count, id}});
    return {{"CurCoin", player["Coin"]}, {"CurGold", player["Gold"]}};
}

}  // namespace localworld
