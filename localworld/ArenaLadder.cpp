#include "localworld/ArenaLadder.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "localworld/Neighbours.h"

#include <algorithm>
#include <vector>

namespace localworld {

namespace {

constexpr int kSettledAt = 21;            // o'clock
constexpr int kMoves = 40, kReach = 12;   // how many neighbours move at a time, and how far at most
constexpr double kNearlyAsStrong = 0.95;  // a neighbour with this part of another one's power can beat him

std::string entryOf(const char* what, int zone) {
    return what + std::to_string(zone);
}

/// Gives a number that is another one each time that the ranks are settled.
int tonight() {
    const timing::Date date = timing::date(timing::calendar() - kSettledAt * 3600.0);
    return (date.year * 100 + date.month) * 100 + date.day;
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
    const auto found = std::find_if(ids_.begin(), ids_.end(), [&](const Value& one) { return one.integer() == id; });
    return found == ids_.end() ? 0 : static_cast<int>(found - ids_.begin()) + 1;
}

int ArenaLadder::at(int rank) const {
    return rank < 1 || rank > size() ? 0 : ids_[static_cast<std::size_t>(rank) - 1].integer();
}

void ArenaLadder::join(int id) {
    if (rankOf(id) != 0) return;
    ids_.emplace_back(id);
    keep();
}

void ArenaLadder::swap(int rank, int other) {
    if (at(rank) == 0 || at(other) == 0) return;
    std::swap(ids_[static_cast<std::size_t>(rank) - 1], ids_[static_cast<std::size_t>(other) - 1]);
    keep();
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
    std::sort(byStrength.begin(), byStrength.end(), [](auto* a, auto* b) { return a->rank < b->rank; });
    auto next = byStrength.begin();
    for (Value& id : ids_)
        if (findNeighbour(world_, id.integer())) id = (*next++)->id;
    keep();
}

/// Remembers the rank of each player for which he is paid on his next visit. Nobody has moved since the hour struck:
/// whoever wants to move comes here first.
void ArenaLadder::settle() {
    const std::string entry = entryOf("ArenaNight", zone_);
    const int before = world_.shared(entry).integer();
    if (before == tonight()) return;
    world_.setShared(entry, tonight());
    if (before == 0) return;
    for (auto& [id, player] : world_.players)
        if (const int rank = player.zone() == zone_ ? rankOf(id) : 0) player.set("ArenaNightRank", rank);
}

void ArenaLadder::keep() {
    world_.setShared(entryOf("ArenaLadder", zone_), Value(ids_));
}

}  // namespace localworld
