// Coins and stamina for diamonds: each purchase of a day costs more, and the VIP level limits their number.
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Rewards.h"
#include "localworld/Tasks.h"
#include "localworld/Vip.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr Daily kCoins{"CoinPurchases"}, kStamina{"StaminaPurchases"};

const Value& rules() {
    return DB::getTable("commonprop")[1];
}

int priceOf(const char* column, int bought) {
    return ListCell(rules()[column]).afterCount(bought).integer();
}

int coinsAt(const Player& player, int bought) {
    return static_cast<int>(
        DB::result(rules(), "BuyBaseCoinGive", {{"curBuyTimes", bought}, {"level", player["Level"].number(1)}}));
}

/// By how much a purchase of coins is multiplied this time.
double luck() {
    std::vector<Value> rates;
    for (const auto& [factor, weight] : pairs(rules()["BuyCoinGiveRate"]))
        rates.push_back(Value::object({{"factor", factor}, {"Rate", weight}}));
    return drawOne(rates)["factor"].number(1);
}

}  // namespace

ANSWER(msgid_D_OPGOLDCOIN_REQ) {
    const int bought = kCoins.count(player);
    return {{"DiamondNum", priceOf("BuyCoinNeedGold", bought)},
            {"GoldCoinNum", coinsAt(player, bought)},
            {"BuyNum", bought},
            {"MaxBuyNum", vipRow(player)["BuyCoinNum"]}};
}

ANSWER(msgid_D_BUYGOLDCOIN_REQ) {
    const int bought = kCoins.count(player), price = priceOf("BuyCoinNeedGold", bought);
    if (bought >= vipRow(player)["BuyCoinNum"].integer()) return refusal(errcode::chal_buy_out);
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    const double factor = luck();
    const int coins = static_cast<int>(coinsAt(player, bought) * factor);
    kCoins.add(player);
    did(player, G_DEF::ETT_BuyCoinDay);
    grant(player, {{Kind::Coin, coins}});
    return {{"DiamondNum", price},
            {"GoldGoinNum", coins},
            {"RateFlag", factor > 1 ? 1 : 0},
            {"RateStr", Value(factor).text()},
            {"TotalGoldCoin", player["Coin"]},
            {"TotalDiamond", player["Gold"]}};
}

ANSWER(msgid_P_OPBUYHY_REQ) {
    const int bought = kStamina.count(player);
    return {{"DiamondNum", priceOf("BuyPSNeedGold", bought)},
            {"PHYNum", rules()["UnitPhyStrength"]},
            {"BoughtNum", bought},
            {"CanBuyNum", vipRow(player)["BuyPhyNum"]}};
}

ANSWER(msgid_P_BUYPHY_REQ) {
    const int bought = kStamina.count(player);
    if (bought >= vipRow(player)["BuyPhyNum"].integer()) return refusal(errcode::phy_buy_use_out);
    if (const int missing = take(player, {{Kind::Gold, priceOf("BuyPSNeedGold", bought)}})) return refusal(missing);
    kStamina.add(player);
    grant(player, {{Kind::PhyStrength, rules()["UnitPhyStrength"].integer()}});
    return {{"CurCoin", player["Coin"]}, {"CurGold", player["Gold"]}, {"PSIf", player.staminaInfo()}};
}

}  // namespace localworld
