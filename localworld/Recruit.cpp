// The Hero Altar: a chest for coins and one for diamonds, opened once or ten times at once.
#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Odds.h"
#include "localworld/Rewards.h"

namespace localworld {

namespace {

enum Package : int { ForCoins = 1, ForDiamonds };
enum GoldFlag { PromisesHero = 1, PromisesTen };
constexpr int kClasses = 3;
// The entry in the record of the chest for diamonds, once a single draw has brought the hero whom the chest promises.
// In worlds of earlier versions only a paid draw did.
constexpr const char* kPromiseKept = "Paid";

struct Chest {
    Kind money;
    const char* record;  // the player's entry: whether he has drawn, and when a draw is free again
    Daily freeDraws;
};

const Chest& chestOf(Package package) {
    static const Chest kCoins{Kind::Coin, "CoinChest", {"FreeCoinDraws"}},
        kDiamonds{Kind::Gold, "GemChest", {"FreeGemDraws"}};
    return package == ForCoins ? kCoins : kDiamonds;
}

const Value& pricesOf(Package package) {
    return DB::getTable("packageprop").find("ID", package);
}

bool isHero(const Value& row) {
    return row["HeroType"].integer() == 1;
}

/// What lies in a chest, sorted once.
struct Contents {
    std::vector<Value> classes[kClasses], heroes;
    Value first;  // what the very first draw gives
};

const Contents& contentsOf(Package package) {
    static const std::vector<Contents> kAll = [] {
        std::vector<Contents> all(2);
        for (const Value& row : DB::getTable("packagedetailprop")) {
            Contents& chest = all[row["PackageID"].integer() == ForCoins ? 0 : 1];
            if (row["FirstTime"].truth()) {
                chest.first = row;
                continue;
            }
            chest.classes[row["Type"].integer() - 1].push_back(row);
            if (isHero(row)) chest.heroes.push_back(row);
        }
        return all;
    }();
    return kAll[package == ForCoins ? 0 : 1];
}

const Value& drawRow(Package package) {
    std::vector<Value> classes;
    for (int number = 1; number <= kClasses; ++number)
        classes.push_back(
            Value::object({{"Type", number}, {"Rate", pricesOf(package)[fmt::format("TypeRate{}", number)]}}));
    return drawOne(contentsOf(package).classes[drawOne(classes)["Type"].integer(1) - 1]);
}

void note(Player& player, const Chest& chest, const char* what, Value value) {
    Value record = player[chest.record];
    player.set(chest.record, record.set(what, std::move(value)));
}

int secondsToFree(const Player& player, const Chest& chest) {
    return secondsUntil(player[chest.record]["FreeAt"].number());
}

/// A chest without a limit has free draws every day.
bool isUsedUp(const Player& player, Package package) {
    const int limit = pricesOf(package)["FreeLimit"].integer();
    return limit > 0 && chestOf(package).freeDraws.count(player) >= limit;
}

Value freeDraws(const Player& player, Package package) {
    const Chest& chest = chestOf(package);
    return {{"GFreeTime", secondsToFree(player, chest)},
            {"FreeNum", chest.freeDraws.count(player)},
            {"FreeOver", isUsedUp(player, package) ? 1 : 0}};
}

bool promisesHero(const Player& player, Package package) {
    return package == ForDiamonds && !player[chestOf(package).record][kPromiseKept].truth();
}

/// Draws so often. The promises of the chests come first: who answers the very first draw, a hero in the first single
/// draw for diamonds, and one among ten.
std::vector<Value> drawRows(Player& player, Package package, int count) {
    const Chest& chest = chestOf(package);
    std::vector<Value> rows;
    for (int i = 0; i < count; ++i) rows.push_back(drawRow(package));
    if (!player[chest.record]["Drawn"].truth())
        rows.front() = contentsOf(package).first;
    else if ((count > 1 || promisesHero(player, package)) && std::ranges::none_of(rows, isHero))
        rows[static_cast<std::size_t>(chance::between(0, count - 1))] = drawOne(contentsOf(package).heroes);
    note(player, chest, "Drawn", true);
    if (count == 1) note(player, chest, kPromiseKept, true);
    return rows;
}

/// Gives what stands in a row, and adds it to the reply.
void give(Player& player, const Value& row, Value& items, Value& heroes) {
    const int id = row["BusinessID"].integer();
    if (!isHero(row)) {
        const int count = chance::between(row["NumMin"].integer(1), row["NumMax"].integer(1));
        grant(player, {{Kind::Item, count, id}});
        items.push({{"Type", 0}, {"BusinessID", id}, {"Num", count}, {"TotalNum", owned(player, Kind::Item, id)}});
        return;
    }
    const Value star = DB::getTable("heropubposprop").find("HeroID", id)["Star"];
    for (Value outcome : grant(player, {{Kind::Hero, 1, id}}).HeroPopInfo.items()) {
        items.push({{"Type", 1}, {"HeroIndex", heroes.size()}});
        heroes.push(outcome.set("PackageStar", star));
    }
}

}  // namespace

DOT(Dot::Draws, canDrawFreely) {
    for (const Package package : {ForCoins, ForDiamonds})
        if (secondsToFree(player, chestOf(package)) == 0 && !isUsedUp(player, package)) return true;
    return false;
}

ANSWER(msgid_P_OPPACKAGE_REQ) {
    Value coins = freeDraws(player, ForCoins), diamonds = freeDraws(player, ForDiamonds);
    coins.set("PackageID", ForCoins);
    diamonds.set("PackageID", ForDiamonds);
    diamonds.set("GoldFlag", promisesHero(player, ForDiamonds) ? PromisesHero : PromisesTen);
    return {{"ItemInfo", Value::list({coins, diamonds})}};
}

ANSWER(msgid_P_USEPACKAGE_REQ) {
    const Package package{request["PackageID"].integer()};
    const Value& prices = pricesOf(package);
    if (prices.isNothing()) return refusal(errcode::package_not_open);
    const Chest& chest = chestOf(package);
    const bool ten = request["UseType"].integer() == 1;
    const bool free = !ten && secondsToFree(player, chest) == 0 && !isUsedUp(player, package);
    if (free) {
        chest.freeDraws.add(player);
        note(player, chest, "FreeAt", timing::calendar() + prices["TimeCD"].number());
    } else if (const int missing = take(player, {{chest.money, prices[ten ? "GroupPrice" : "Price"].integer()}})) {
        return refusal(missing);
    }
    Value items = Value::list(), heroes = Value::list();
    for (const Value& row : drawRows(player, package, ten ? prices["GroupNum"].integer() : 1))
        give(player, row, items, heroes);
    tellTotals(player);
    return freeDraws(player, package).set("ItemInfo", items).set("HeroPopInfo", heroes);
}

}  // namespace localworld
