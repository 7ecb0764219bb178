#include "localworld/Chance.h"

#include <random>

namespace localworld::chance {

namespace {

std::mt19937& source() {
    static std::mt19937 random{std::random_device{}()};
    return random;
}

}  // namespace

void seed(unsigned number) {
    source().seed(number);
}

int between(int least, int most) {
    return std::uniform_int_distribution<int>(least, std::max(least, most))(source());
}

bool happens(double percent) {
    return std::uniform_real_distribution<double>(0, 100)(source()) < percent;
}

const Value& pick(const std::vector<Value>& rows, std::string_view weights) {
    double sum = 0;
    for (const Value& row : rows) sum += std::max(0.0, row[weights].number());
    if (sum <= 0) return kNothing;
    double place = std::uniform_real_distribution<double>(0, sum)(source());
    for (const Value& row : rows)
        if ((place -= std::max(0.0, row[weights].number())) < 0) return row;
    return rows.back();
}

}  // namespace localworld::chance
