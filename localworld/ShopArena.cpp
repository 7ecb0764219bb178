// The arena's shop sells for honour. Its goods change in the evening, or at once for honour.
#include "base/Clock.h"
#include "db/DB.h"
#include "db/DayHours.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Rewards.h"

namespace localworld {

namespace {

constexpr const char* kStock = "ArenaShop";  // the player's entry: the goods, when they came, and the refreshes since
constexpr std::size_t kGrids = 10;

const Value& rules() {
    return DB::getTable("racebase")[1];
}

/// The libraries from which the goods are drawn in turn: the cell says how often each one comes in a round.
std::vector<int> librariesInTurn() {
    std::vector<int> turn;
    int library = 0;
    for (const Value& times : ListCell(rules()["RaceShopTypeConf"])) {
        turn.insert(turn.end(), static_cast<std::size_t>(std::max(times.integer(), 0)), library);
        ++library;
    }
    return turn;
}

void stock(Player& player, int refreshes) {
    std::map<int, std::vector<Value>> libraries;
    for (const Value& offer : DB::getTable("raceshopprop")) libraries[offer["LibType"].integer()].push_back(offer);
    const std::vector<int> turn = librariesInTurn();
    Value goods = Value::list();
    for (std::size_t i = 0; i < kGrids * turn.size() && goods.size() < kGrids; ++i) {
        std::vector<Value>& offers = libraries[turn[i % turn.size()]];
        const Value drawn = drawOne(offers);
        if (drawn.isNothing()) continue;
        std::erase(offers, drawn);
        goods.push({{"GridID", goods.size() + 1},
                    {"GoodID", drawn["GoodId"]},
                    {"GoodNum", drawn["Num"]},
                    {"Feats", drawn["RaceFeats"]},
                    {"IsBuyOut", 0},
                    {"MainType", drawn["MainType"]}});
    }
    player.set(kStock, {{"Came", timing::calendar()}, {"Goods", goods}, {"Refreshes", refreshes}});
}

bool isOver(const Player& player) {
    return player[kStock]["Came"].number() < DayHours(rules()["RaceShopFreeRefreshTime"]).last();
}

int refreshPrice(const Player& player) {
    return ListCell(rules()["RaceShopRefreshCoin"]).afterCount(player[kStock]["Refreshes"].integer()).integer();
}

Value contents(Player& player) {
    const Value& goods = player[kStock]["Goods"];
    return {{"RefreshFeats", refreshPrice(player)},
            {"LastFeats", owned(player, Kind::Feats)},
            {"GridNum", goods.size()},
            {"RefreshNum", player[kStock]["Refreshes"]},
            {"GridInfo", goods}};
}

}  // namespace

ANSWER(msgid_P_OPRACESHOP_REQ) {
    if (isOver(player)) stock(player, 0);
    return contents(player);
}

ANSWER(msgid_P_OPRACESHOPREFRESH_REQ) {
    if (isOver(player)) return refusal(errcode::shop_goods_changed);
    if (const int missing = take(player, {{Kind::Feats, refreshPrice(player)}})) return refusal(missing);
    stock(player, player[kStock]["Refreshes"].integer() + 1);
    return contents(player);
}

ANSWER(msgid_P_OPRACESHOPBUY_REQ) {
    if (isOver(player)) return refusal(errcode::shop_goods_changed);
    Value record = player[kStock];
    Value::List goods = record["Goods"].items();
    for (Value& grid : goods) {
        if (grid["GridID"] != request["GridID"]) continue;
        if (grid["IsBuyOut"].truth()) return refusal(errcode::shop_goods_selled);
        if (const int missing = take(player, {{Kind::Feats, grid["Feats"].integer()}})) return refusal(missing);
        const bool souls = grid["MainType"].integer() == 2;
        grant(player, {{souls ? Kind::Souls : Kind::Item, grid["GoodNum"].integer(), grid["GoodID"].integer()}});
        grid.set("IsBuyOut", 1);
        player.set(kStock, record.set("Goods", goods));
        return {{"LastFeats", owned(player, Kind::Feats)}};
    }
    return refusal(errcode::goods_not_exist);
}

}  // namespace localworld
