#pragma once

#include "localworld/Fight.h"
#include "localworld/World.h"

#include <string>
#include <vector>

namespace localworld {

/// Somebody who lives in this world without a person behind him. Arena, boss, friends and chat show the same people,
/// with the same names, heroes and ranks.
struct Neighbour {
    int id = 0;
    std::string name;
    int captain = 0;  // the hero who leads his heroes
    int level = 0, power = 0;
    int rank = 0;  // from 1, among the neighbours by their strength. ArenaLadder tells the rank that players see

    /// The team with which the neighbour fights.
    Team team() const;
};

/// All neighbours, the strongest first. Their names are in the world's language.
const std::vector<Neighbour>& neighbours(const World& world);
/// Gives nothing for the id of somebody else.
const Neighbour* findNeighbour(const World& world, int id);

}  // namespace localworld
