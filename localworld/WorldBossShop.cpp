// The trader in the boss's lair sells for dragon soul coins. His goods change in the evening, or at once for such
// coins.
#include "base/Clock.h"
#include "db/Cells.h"
#include "db/DB.h"
#include "db/DayHours.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Rewards.h"

namespace localworld {

namespace {

constexpr const char* kStock = "BossShop";  // the player's entry: the goods, when they came, and the refreshes since
constexpr std::size_t kGrids = 10, kSoulGrids = 3;
constexpr int kSouls = 2;  // the `MainType` of a hero's souls

enum class Bought { Yes, NoPlayer, SoldOut, TooFewCoins, BagFull };  // the field `Result`

const Value& rules() {
    return DB::getTable("bossshoptimeprop")[1];
}

/// Draws so many different offers, of souls or of things.
void draw(Value& goods, bool souls, std::size_t upTo) {
    std::vector<Value> offers;
    for (const Value& offer : DB::getTable("bossshopprop"))
        if ((offer["MainType"].integer() == kSouls) == souls) offers.push_back(offer);
    while (goods.size() < upTo) {
        const Value drawn = drawOne(offers);
        if (drawn.isNothing()) return;
        std::erase(offers, drawn);
        goods.push({{"MainType", drawn["MainType"]},
                    {"GoodID", drawn["GoodId"]},
                    {"GoodNum", drawn["MinNum"]},
                    {"BossCoin", drawn["BossCoin"]}});
    }
}

void stock(Player& player, int refreshes) {
    Value goods = Value::list();
    draw(goods, false, kGrids - kSoulGrids);
    draw(goods, true, kGrids);
    player.set(kStock, {{"Came", timing::calendar()}, {"Goods", goods}, {"Refreshes", refreshes}});
}

bool isOver(const Player& player) {
    return player[kStock]["Came"].number() < DayHours(rules()["BossShopRefreshTime"]).last();
}

int refreshPrice(const Player& player) {
    return ListCell(rules()["BossShopRefreshBossCoin"]).afterCount(player[kStock]["Refreshes"].integer()).integer();
}

Value contents(Player& player) {
    const Value& goods = player[kStock]["Goods"];
    return {{"GridNum", goods.size()}, {"GridInfo", goods}, {"RefreshCoin", refreshPrice(player)}};
}

Value outcome(Player& player, Bought result) {
    return {{"Result", result}, {"PlayerBossCoin", owned(player, Kind::BossCoin)}};
}

}  // namespace

ANSWER(msgid_P_OPBSSP_REQ) {
    if (isOver(player)) stock(player, 0);
    return contents(player);
}

ANSWER(msgid_P_OPBSSPREFRESH_REQ) {
    if (isOver(player)) return refusal(errcode::shop_goods_changed);
    if (const int missing = take(player, {{Kind::BossCoin, refreshPrice(player)}})) return refusal(missing);
    stock(player, player[kStock]["Refreshes"].integer() + 1);
    return contents(player).set("BossCoin", owned(player, Kind::BossCoin));
}

ANSWER(msgid_P_OPBSSPBUY_REQ) {
    if (isOver(player)) return refusal(errcode::shop_goods_changed);
    Value record = player[kStock];
    Value::List goods = record["Goods"].items();
    const int number = request["GridID"].integer();
    if (number < 1 || number > static_cast<int>(goods.size())) return refusal(errcode::goods_not_exist);
    Value& grid = goods[static_cast<std::size_t>(number) - 1];
    const int count = grid["GoodNum"].integer();
    if (count == 0) return outcome(player, Bought::SoldOut);
    if (take(player, {{Kind::BossCoin, grid["BossCoin"].integer()}}) != 0) return outcome(player, Bought::TooFewCoins);
    grant(player, {{grid["MainType"].integer() == kSouls ? Kind::Souls : Kind::Item, count, grid["GoodID"].integer()}});
    grid.set("GoodNum", 0);
    player.set(kStock, record.set("Goods", goods));
    return outcome(player, Bought::Yes);
}

}  // namespace localworld
