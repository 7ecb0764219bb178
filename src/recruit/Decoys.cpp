#include "recruit/Decoys.h"

#include "base/Chance.h"
#include "db/DB.h"

#include <array>

namespace {

constexpr int kDecoys = 9, kClasses = 3;

struct Pool {
    std::vector<Value> rows = {};  // of both chests
    int weight = 0;

    void add(const Value& row) {
        const int rate = row["Rate"].integer();
        if (rate <= 0) return;
        rows.push_back(row);
        weight += rate;
    }
};

/// The pool of each class, from 1, and at 0 all of them together.
const std::array<Pool, kClasses + 1>& pools() {
    static const std::array<Pool, kClasses + 1> kPools = [] {
        std::array<Pool, kClasses + 1> made;
        for (const Value& row : DB::getTable("packagedetailprop")) {
            const int number = row["Type"].integer();
            made[0].add(row);
            if (number >= 1 && number <= kClasses) made[static_cast<std::size_t>(number)].add(row);
        }
        return made;
    }();
    return kPools;
}

/// The class in whose share of 100 the roll falls; 0 when the shares don't reach so far.
std::size_t classAt(int roll, const Value& package) {
    int reached = 0;
    for (int number = 1; number <= kClasses; ++number)
        if (roll <= (reached += package[fmt::format("TypeRate{}", number)].integer()))
            return static_cast<std::size_t>(number);
    return 0;
}

RewardEntry drawFrom(const Pool& pool) {
    if (pool.rows.empty()) return {};
    int place = chance::between(1, pool.weight);
    std::size_t i = 0;
    while ((place -= pool.rows[i]["Rate"].integer()) > 0) ++i;
    const Value& row = pool.rows[i];
    return {.kind = row["HeroType"].integer() == 1 ? RewardEntry::Hero : RewardEntry::Item,
            .id = row["BusinessID"].integer()};
}

}  // namespace

std::vector<RewardEntry> drawDecoys(const Value& package) {
    std::array<int, kDecoys> rolls{};
    for (int& roll : rolls) roll = chance::between(1, 100);
    std::vector<RewardEntry> decoys;
    for (const int roll : rolls) {
        const Pool& pool = pools()[classAt(roll, package)];
        decoys.push_back(drawFrom(pool.rows.empty() ? pools()[0] : pool));
    }
    return decoys;
}
