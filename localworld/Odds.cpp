#include "localworld/Odds.h"

#include "base/Chance.h"

namespace localworld {

bool happens(double percent) {
    return chance::share() * 100 < percent;
}

const Value& drawOne(const std::vector<Value>& rows, std::string_view weights) {
    double sum = 0;
    for (const Value& row : rows) sum += std::max(0.0, row[weights].number());
    double place = chance::share() * sum;
    const Value* drawn = &kNothing;
    for (const Value& row : rows) {
        const double weight = row[weights].number();
        if (weight <= 0) continue;
        drawn = &row;
        if ((place -= weight) < 0) break;
    }
    return *drawn;
}

}  // namespace localworld
