#include "settlement/StarFlights.h"

#include <algorithm>

namespace {

constexpr Vec2 kStars[] = {{422, 560}, {480, 560}, {544, 560}};

}  // namespace

std::vector<CAObMovePos::Flight> starCalculate(const std::vector<Vec2>& standing, Vec2 first, int stars) {
    std::vector<CAObMovePos::Flight> flights;
    int star = stars;
    for (auto hero = standing.rbegin(); hero != standing.rend(); ++hero) {
        flights.push_back({*hero, kStars[std::max(star, 1) - 1]});
        --star;
    }
    for (int missing = 1; missing <= star; ++missing) flights.push_back({first, kStars[missing - 1]});
    return flights;
}
