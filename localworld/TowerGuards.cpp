#include "localworld/TowerGuards.h"

#include "db/DB.h"
#include "localworld/Neighbours.h"

#include <climits>

namespace localworld {

namespace {

constexpr int kPlainTeams = 10, kTeams = 29;  // rows of line-ups; those after the first ten carry runes
constexpr int kPlainFloors = 5;               // up to this floor, teams carry no runes
constexpr int kSlots = 6;                     // for gear
constexpr int kPlainGear = 10;                // up to this floor, gear isn't strengthened

/// Gives a number that stays the same while the player climbs.
std::size_t fate(const Player& player, int floor) {
    return static_cast<std::size_t>(player.id) * 131 + static_cast<std::size_t>(player[kTowerClimb].integer()) * 37 +
           static_cast<std::size_t>(floor) * 17;
}

/// Somebody of about that level.
std::string ownerOf(const World& world, int level, std::size_t number) {
    std::vector<const Neighbour*> nearest;
    int distance = INT_MAX;
    for (const Neighbour& one : neighbours(world)) {
        const int apart = std::abs(one.level - level);
        if (apart > distance) continue;
        if (apart < distance) nearest.clear();
        distance = apart;
        nearest.push_back(&one);
    }
    return nearest.empty() ? std::string() : nearest[number % nearest.size()]->name;
}

const Value& lineOf(int floor, std::size_t number) {
    const int plain = static_cast<int>(number % kPlainTeams) + 1;
    const int runed = kPlainTeams + 1 + static_cast<int>(number % (kTeams - kPlainTeams));
    return DB::getTable("towermonsterfmtprop")[floor <= kPlainFloors ? plain : runed];
}

/// The higher the floor, the more a guard wears. On the last ones he has also strengthened it.
Hero dressed(const Fighter& guard, int floor) {
    Hero hero{guard.kind, guard.level, 0, guard.color, guard.star, {}, {}, false};
    for (const Known& skill : guard.skills) hero.skills[skill.id] = skill.level;
    for (int slot = 1; slot <= std::min(floor / 2 - 1, kSlots); ++slot) {
        const int piece = gearFor(hero, slot);
        const int most = DB::getTable("equipprop")[piece]["StrengthenCeiling"].integer();
        hero.gear[slot] = {piece, 0, most * std::max(floor - kPlainGear, 0) / kPlainGear, {}};
    }
    return hero;
}

}  // namespace

Team guardsOf(const World& world, const Player& player, int floor, int level) {
    const std::size_t number = fate(player, floor);
    Team team = foesOf(lineOf(floor, number), "Group1_", level);
    team.name = ownerOf(world, level, number);
    team.level = level;
    team.power = 0;
    for (Fighter& guard : team.fighters) {
        const Hero hero = dressed(guard, floor);
        const Strength strength = strengthOf(hero);
        guard = heroAt(guard.place, hero, strength);
        team.power += strength.power();
    }
    for (const auto& [slot, rune] : team.runes) team.power += runePower(rune.id, rune.level);
    return team;
}

}  // namespace localworld
