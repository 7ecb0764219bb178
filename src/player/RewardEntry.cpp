#include "player/RewardEntry.h"

#include "messages/Constants.h"

#include <fmt/format.h>

namespace {

// In the list `EncInfo` these kinds are points that screens show elsewhere.
constexpr int kYGodPoints = 5, kBonePoints = 7;

void add(std::vector<RewardEntry>& rewards, const Value& kind, const Value& count, const Value& id,
         const Value& chip = {}) {
    if (kind.integer() == 0) return;
    RewardEntry entry{.kind = rewardKind(kind.integer(), id.integer()), .count = count.integer(), .id = id.integer()};
    if (!chip.isNothing()) entry.chip = chip.truth();
    rewards.push_back(entry);
}

/// Gives the first of the columns that the row has.
const Value& cell(const Value& row, std::initializer_list<const char*> columns) {
    for (const char* column : columns)
        if (row.has(column)) return row[column];
    return kNothing;
}

void addRow(std::vector<RewardEntry>& rewards, const Value& row) {
    for (int slot = 1; row.has(fmt::format("EncResID{}", slot)); ++slot) {
        const std::string name = fmt::format("EncResID{}", slot);
        if (row[name + "Param1"].integer() > 0) add(rewards, row[name], row[name + "Param1"], row[name + "Param2"]);
    }
    add(rewards, row["EncResID"], cell(row, {"EncResIDParam1", "Param1", "Num"}),
        cell(row, {"EncResIDParam2", "Param2", "SubGoodsID"}), row["bChip"]);
    add(rewards, row["EncType"], row["EncNum"], row["EncID"]);
}

}  // namespace

int rewardKind(int kind, int id) {
    return kind == RewardEntry::Rune && id == 0 ? int(RewardEntry::DragonSouls) : kind;
}

std::vector<RewardEntry> rewardsOf(const Value& from) {
    std::vector<RewardEntry> rewards;
    if (from.isObject()) addRow(rewards, from);
    for (const Value& entry : from.items()) {
        const int kind = entry["ID"].integer();
        if (!entry.has("ID"))
            addRow(rewards, entry);
        else if (kind != kYGodPoints && kind != kBonePoints)
            add(rewards, entry["ID"], entry["Param1"], entry["Param2"]);
    }
    return rewards;
}

std::vector<RewardEntry> rewardsOfDay(const Value& day) {
    std::vector<RewardEntry> rewards;
    add(rewards, day["EncType"], day["EncNum"], day["EncID"]);
    for (int slot = 1; slot <= 8; ++slot) {
        const std::string name = fmt::format("EncResID{}", slot);
        add(rewards, day[name], day[name + "Param1"], day[name + "Param2"]);
    }
    return rewards;
}

RewardEntry heroGained(const Value& outcome) {
    const bool forAnother = HeroGain(outcome["PopType"].integer()) == HeroGain::ToAnother;
    const auto gain = HeroGain(outcome[forAnother ? "SubPopType" : "PopType"].integer());
    const bool whole = gain == HeroGain::Completed || (gain == HeroGain::Recruited && !forAnother);
    return {.kind = whole ? RewardEntry::Hero : RewardEntry::Souls,
            .count = whole ? 1 : outcome["HeroSoulNum"].integer(),
            .id = outcome[forAnother ? "TargetHeroID" : "SrcHeroID"].integer()};
}

std::vector<RewardEntry> rewardsGained(const Value& reply) {
    std::vector<RewardEntry> gained = rewardsOf(reply["EncInfo"]);
    for (const Value& hero : reply["HeroPopInfo"].items()) gained.push_back(heroGained(hero));
    return gained;
}
