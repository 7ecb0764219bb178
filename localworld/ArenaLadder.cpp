#include "localworld/ArenaLadder.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "localworld/Neighbours.h"

#include <algorithm>
#include <chrono>
#include <vector>

namespace localworld {

namespace {

constexpr int kSettledAt = 21;            // o'clock
constexpr int kMostNights = 100;          // that are paid at once, because a clock may leap by years
constexpr int kMoves = 40, kReach = 12;   // how many neighbours move at a time, and how far at most
constexpr double kNearlyAsStrong = 0.95;  // a neighbour with this part of another one's power can beat him

std::string entryOf(const char* what, int zone) {
    return what + std::to_string(zone);
}

/// Gives the night in which the ranks were settled last, as a number such as 20260506.
int tonight() {
    const timing::Date date = timing::date(timing::calendar() - kSettledAt * 3600.0);
    return (date.year * 100 + date.month) * 100 + date.day;
}

int nightsBetween(int one, int other) {
    const auto day = [](int night) {
        return std::chrono::sys_days(std::chrono::year(night / 10000) / (night / 100 % 100) / (night % 100));
    };
    return static_cast<int>((day(other) - day(one)).count());
}

}  // namespace

ArenaLadder::ArenaLadder(World& world, int zone)
    : world_(world), zone_(zone), ids_(world.shared(entryOf("ArenaLadder", zone)).items()) {
    if (ids_.empty())
        for (const Neighbour& neighbour : neighbours(world)) ids_.emplace_back(neighbour.id);
    sortOnce();
    settle();
}

int ArenaLadder::rankOf(int id) const {
    const auto found = std::ranges::find_if(ids_, [&](const Value& one) { return one.integer() == id; });
    return found == ids_.end() ? 0 : static_cast<int>(found - ids_.begin()) + 1;
}

int ArenaLadder::at(int rank) const {
    return rank < 1 || rank > size() ? 0 : ids_[static_cast<std::size_t>(rank) - 1].integer();
}

void ArenaLadder::join(int id) {
    if (rankOf(id) == 0) {
        ids_.emplace_back(id);
        keep();
    }
    noteBest(rankOf(id));
}

void ArenaLadder::swap(int rank, int other) {
    if (at(rank) == 0 || at(other) == 0) return;
    std::swap(ids_[static_cast<std::size_t>(rank) - 1], ids_[static_cast<std::size_t>(other) - 1]);
    keep();
    for (const int reached : {rank, other}) noteBest(reached);
}

void ArenaLadder::noteBest(int rank) {
    const auto player = world_.players.find(at(rank));
    if (player == world_.players.end()) return;
    player->second.set(kBestRank, std::min(player->second[kBestRank].integer(rank), rank));
}

void ArenaLadder::stir() {
    for (int move = 0; move < kMoves; ++move) {
        const int rank = chance::between(1, size()), lower = rank + chance::between(1, kReach);
        const Neighbour *above = findNeighbour(world_, at(rank)), *below = findNeighbour(world_, at(lower));
        if (above && below && below->power >= above->power * kNearlyAsStrong) swap(rank, lower);
    }
}

/// Worlds that were saved by earlier versions have their neighbours in an order that says nothing of their strength.
/// Puts the strongest one on the best rank that a neighbour holds, and so on. Players keep their ranks.
void ArenaLadder::sortOnce() {
    const std::string entry = entryOf("ArenaSorted", zone_);
    if (world_.shared(entry).truth()) return;
    world_.setShared(entry, true);
    std::vector<const Neighbour*> byStrength;
    for (const Value& id : ids_)
        if (const Neighbour* neighbour = findNeighbour(world_, id.integer())) byStrength.push_back(neighbour);
    std::ranges::sort(byStrength, {}, &Neighbour::rank);
    auto next = byStrength.begin();
    for (Value& id : ids_)
        if (findNeighbour(world_, id.integer())) id = (*next++)->id;
    keep();
}

/// Remembers the rank of each player for every night that has passed, so that he is paid on his next visit. Nobody has
/// moved since the first of them: whoever wants to move comes here first. A clock that was set back brings no night a
/// second time.
void ArenaLadder::settle() {
    const std::string entry = entryOf("ArenaNight", zone_);
    const int before = world_.shared(entry).integer(), now = tonight();
    if (now <= before) return;
    world_.setShared(entry, now);
    if (before == 0) return;
    const int nights = std::min(nightsBetween(before, now), kMostNights);
    for (auto& [id, player] : world_.players) {
        const int rank = player.zone() == zone_ ? rankOf(id) : 0;
        if (rank == 0) continue;
        std::string unpaid = player[kNightRanks].text();
        for (int night = 0; night < nights; ++night) unpaid += (unpaid.empty() ? "" : ",") + std::to_string(rank);
        player.set(kNightRanks, unpaid);
    }
}

void ArenaLadder::keep() {
    world_.setShared(entryOf("ArenaLadder", zone_), Value(ids_));
}

}  // namespace localworld
