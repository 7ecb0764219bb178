#include "base/Chance.h"

#include <cmath>
#include <random>

namespace {

std::mt19937& numbers() {
    static std::mt19937 one{std::random_device{}()};
    return one;
}

}  // namespace

void chance::seed(std::uint32_t number) {
    numbers().seed(number);
}

double chance::share() {
    return numbers()() / 4294967296.0;
}

int chance::between(int first, int last) {
    return first + static_cast<int>(std::floor(share() * (static_cast<double>(last) - first + 1)));
}
