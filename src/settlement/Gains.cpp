#include "settlement/Gains.h"

#include "db/DB.h"
#include "player/EncourageM.h"

#include <algorithm>

namespace {

const Table& levels() {
    return DB::getTable("heroupgradeprop");
}

/// The experience from the first level to this one.
int total(gains::Whose whose, int level) {
    return levels()[level][whose == gains::Whose::Hero ? "HeroExp" : "PlayerExp"].integer();
}

}  // namespace

std::vector<RewardEntry> gains::itemsOf(const Value& encInfo, bool win) {
    constexpr int kCards[] = {RewardEntry::Item, RewardEntry::ItemOrHero, RewardEntry::SkillPoints, RewardEntry::Souls,
                              RewardEntry::Honour};
    std::vector<RewardEntry> items;
    for (const Value& entry : encInfo.items()) {
        const int kind = entry["ID"].integer(), count = entry["Param1"].amount();
        const bool isCard =
            std::ranges::find(kCards, kind) != std::end(kCards) || (win && kind == RewardEntry::TalentPoints);
        if (isCard && count != 0) items.push_back({.kind = kind, .count = count, .id = entry["Param2"].integer()});
    }
    return items;
}

gains::Resources gains::resourcesOf(const Value& reply) {
    Resources found;
    for (const Value& entry : reply["EncInfo"].items()) {
        const int kind = entry["ID"].integer();
        if (kind == EncourageM::ERK_Coin) found.coins = entry["Param1"].amount();
        if (kind != EncourageM::ERK_Exp || entry["Param2"].integer() != 0) continue;
        found.level = entry["Param3"].amount();
        found.experience = entry["CurValue"].amount();
    }
    found.level = reply["TargetPlayerLevel"].amount(found.level);
    found.experience = reply["TargetPlayerExp"].amount(found.experience);
    return found;
}

int gains::highestLevel() {
    return levels().count();
}

int gains::needed(Whose whose, int level) {
    return level < highestLevel() ? total(whose, level + 1) - total(whose, level) : 0;
}

gains::Growth gains::calculateProgress(Whose whose, Standing before, Standing after) {
    if (before.level <= 0 || after.level < before.level) return {};
    // Tables end somewhere, whatever a reply says.
    const int last = std::min(after.level, highestLevel());
    Growth growth{.gained = static_cast<double>(total(whose, last) - total(whose, before.level) - before.experience +
                                                after.experience),
                  .before = before.level,
                  .after = after.level};
    for (int level = std::min(before.level, last); level <= last; ++level) {
        const bool highest = level == highestLevel();
        growth.levels.push_back({
            .startValue = static_cast<double>(level == before.level || highest ? before.experience : 0),
            .allValue = static_cast<double>(highest ? after.experience : needed(whose, level)),
            .endValue = static_cast<double>(level == last ? after.experience : 0),
            .endLv = after.level,
        });
    }
    return growth;
}

float gains::percentOf(double value, double whole) {
    return whole > 0 ? static_cast<float>(std::clamp(value / whole * 100, 0.0, 100.0)) : 100;
}
