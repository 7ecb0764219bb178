#include "arena/ArenaRules.h"

#include "db/DB.h"
#include "player/PlayerM.h"

#include <algorithm>

int ArenaM::getChaMax() {
    return DB::getTable("racechallengenum")[1]["MaxChallengeNumPerDay"].integer();
}

std::optional<int> ArenaM::getGoldByNum(int purchase) {
    const ListCell prices(DB::getTable("racechallengenum")[1]["BuyCostGold"]);
    const Value& price = prices.afterCount(std::max(purchase, 1) - 1);
    return price.text().empty() ? std::nullopt : std::optional(price.integer());
}

int ArenaM::getMaxBuyNum() {
    return DB::getTable("vipprop").find("ID", PlayerM::getVipLv())["BuyRaceChalNum"].integer();
}

std::optional<int> ArenaM::getGoldByTime(int seconds) {
    const Table& bands = DB::getTable("clrcdprop");
    if (bands.count() == 0) return {};
    const Value& band = bands.find([&](const Value& row) {
        return seconds >= row["MinSecond"].integer() && seconds <= row["MaxSecond"].integer();
    });
    return (band.isNothing() ? bands[bands.count()] : band)["NeedGold"].integer();
}

const Value& ArenaM::getItemByRank(int rank) {
    return DB::getTable("racerankenc").find([&](const Value& tier) {
        const int first = tier["MinRank"].integer(), last = tier["MaxRank"].integer();
        return (rank >= first && rank <= last) || (rank == first && last == 0);
    });
}

std::optional<int> ArenaM::getVipByIndex(int place) {
    if (place != 1 && place != 2) return {};
    const char* column = place == 1 ? "RaceWorship2" : "RaceWorship1";
    const Value& row = DB::getTable("vipprop").find([&](const Value& level) { return level[column].integer() == 1; });
    return row.isNothing() ? std::nullopt : std::optional(row["ID"].integer());
}
