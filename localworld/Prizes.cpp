#include "localworld/Prizes.h"

#include "db/DB.h"
#include "localworld/Odds.h"

namespace localworld {

namespace {

constexpr int kCertain = 100;
constexpr int kTalentPoints = 21;  // stands in the place of an item's id

void add(Rewards& prizes, int kind, const Value& amount, const Value& id) {
    if (kind != 0 && amount.integer() > 0) prizes.push_back({Kind(kind), amount.integer(), id.integer()});
}

/// The first of the columns that the row has.
const Value& cell(const Value& row, std::initializer_list<const char*> columns) {
    for (const char* column : columns)
        if (row.has(column)) return row[column];
    return kNothing;
}

}  // namespace

Rewards prizesIn(const Value& row) {
    Rewards prizes;
    add(prizes, row["EncType"].integer(), row["EncNum"], row["EncID"]);
    for (int slot = 1; row.has(fmt::format("EncResID{}", slot)); ++slot) {
        const std::string name = fmt::format("EncResID{}", slot);
        add(prizes, row[name].integer(), row[name + "Param1"], row[name + "Param2"]);
    }
    add(prizes, row["EncResID"].integer(), cell(row, {"EncResIDParam1", "Param1", "Num"}),
        cell(row, {"EncResIDParam2", "Param2", "SubGoodsID"}));
    add(prizes, int(Kind::Coin), row["EncCoin"], 0);
    add(prizes, int(Kind::Gold), row["EncGold"], 0);
    return prizes;
}

Rewards dropsOf(const Value& row, int luck) {
    Rewards drops;
    add(drops, int(Kind::Coin), row["EncourageCoin"], 0);
    add(drops, int(Kind::Gold), row["EncourageGold"], 0);
    add(drops, int(Kind::YGod), row["EncourageYGod"], 0);
    add(drops, int(Kind::Exp), row["EncourageExp"], 0);
    for (int slot = 1; row.has(fmt::format("EncourageItem{}", slot)); ++slot) {
        const std::string name = fmt::format("EncourageItem{}", slot);
        const int item = row[name].integer();
        if (item == 0 || !happens(row[name + "Rate"].number(kCertain) * luck / 100)) continue;
        if (item == kTalentPoints)
            add(drops, int(Kind::RuneExp), row[name + "Num"], 0);
        else
            add(drops, int(Kind::Item), row[name + "Num"], item);
    }
    if (row["HeroSoulID"].integer() != 0 && happens(row["HeroSoulRate"].number() * luck / 100))
        add(drops, int(Kind::Souls), row["DropNum"], row["HeroSoulID"]);
    return drops;
}

Rewards openBox(int box) {
    std::vector<Value> rows;
    for (const Value& row : DB::getTable("boxcompose"))
        if (row["BoxGoodsID"].integer() == box) rows.push_back(row);
    // Rates are percents, and each row falls by its own. Where one exceeds 100 they are weights, and one row falls.
    if (std::ranges::any_of(rows, [](const Value& row) { return row["Rate"].number() > kCertain; }))
        return prizesIn(drawOne(rows));
    Rewards content;
    for (const Value& row : rows)
        if (happens(row["Rate"].number()))
            for (const Reward& prize : prizesIn(row)) content.push_back(prize);
    return content;
}

}  // namespace localworld
