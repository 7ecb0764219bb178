#pragma once

#include "localworld/Lineups.h"

#include <cstdint>
#include <set>

namespace localworld {

/// Something that a fighter or a team has learnt.
struct Known {
    int id = 0, level = 1;
};

/// Somebody who fights, on either side.
struct Fighter {
    int kind = 0;   // a hero's id, or a monster's, which is above 10000
    int place = 0;  // 1 to 3 in front, 4 to 6 behind them
    int level = 1, color = 1, star = 1;
    Attributes attributes{};
    std::vector<Known> skills{};  // those that are open, the first ones are tried first
    int immunity = 0;             // 1: magic hardly hurts him, 2: blades hardly do
    int lost = 0;                 // life that he lacks, as after an earlier fight
    int weakBelow = 0;            // percent of his life under which hits take more from him
    int weakness = 0;             // how many percent more

    int life() const { return std::max(0, attributes[11] - lost); }
};

struct Team {
    int player = 0;  // 0 for a team that belongs to nobody
    std::string name{};
    int level = 0, power = 0;
    std::vector<Fighter> fighters{};
    std::map<int, Known> runes{};  // by slot, 1 to 4
};

/// What came of a fight.
struct Fight {
    /// `BattleNum` and `BattleIf` of the reply. The mode that asked for the fight adds rewards and its own fields.
    Value record;
    bool won = false;
    int stars = 0;                   // 3 when nobody fell, 2 for one, else 1; 0 when it was lost
    int rounds = 0;                  // of all waves together
    std::set<int> fallen;            // own heroes by their ids, as Progress::settle() takes them
    std::vector<Fighter> own, foes;  // everybody with the life that he lacks now; foes of the last wave that was fought
};

/// Lets a team fight against one wave of foes after the other:
///
///     const Fight fight = decide(teamOf(player, Formation::Normal), wavesOf(stronghold), seed);
///     Value reply = fight.record;
///     if (fight.won) reply.set("EncInfo", grant(player, dropsOf(stronghold)).EncInfo);
///     before.settle(reply, Formation::Normal, fight.fallen);
///
/// The same teams and the same seed give the same fight on every machine. A wave that goes on for too long is lost.
Fight decide(const Team& own, const std::vector<Team>& waves, std::uint32_t seed);

// Who fights.

Team teamOf(const Player& player, Formation formation);
Fighter heroAt(int place, const Hero& hero, const Strength& strength);
/// The power that the game shows of somebody, without runes.
int powerOf(const Fighter& fighter);
/// A hero whom nobody trains: he has advanced and learnt with his level, but wears nothing.
Fighter guardAt(int place, int id, int level);
Fighter monsterAt(int place, int monster);
/// The first place where none of them stands, or else the last place.
int freePlace(const std::vector<Fighter>& fighters);
inline constexpr int kLastHero = 10000;  // monsters have the ids above
/// The hero whom a monster looks like.
int modelOf(int monster);

/// The foes whom a table's row names. `columns` is what stands before "FmtIdx1_MonsterID": "Group1_" for tower and Soul
/// Tree, "Group_" for the boss, nothing for computer teams of the arena. They carry the row's runes. Monsters have
/// levels of their own; heroes, who guard the tower, come with the level that is given.
Team foesOf(const Value& row, std::string_view columns, int heroLevel = 1);
/// The waves of a row of `instanceprop`.
std::vector<Team> wavesOf(const Value& stronghold);

}  // namespace localworld
