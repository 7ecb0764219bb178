#pragma once

#include "base/Value.h"

#include <map>

namespace localworld {

/// A piece of equipment that a hero wears.
struct Piece {
    int id = 0;
    int number = 0;  // requests name the piece by it; no two pieces of a player share one
    int level = 0;
    std::map<int, int> gems;  // by hole, from 1
    bool operator==(const Piece&) const = default;
};

struct Hero {
    int id = 0, level = 1;
    int exp = 0;    // gained since he reached his level
    int color = 1;  // his quality step, from 1
    int star = 1;
    std::map<int, int> skills;   // levels by skill id; a skill that was never raised is missing and has level 1
    std::map<int, Piece> gear;   // by wear slot, 1 to 6
    bool hasNewFetters = false;  // until the player has looked at his bonds
    bool operator==(const Hero&) const = default;
};

/// Who fights, with what.
struct Lineup {
    std::map<int, int> heroes;  // by place, 1 to 6
    std::map<int, int> runes;   // by slot, 1 to 4
    bool operator==(const Lineup&) const = default;
};

/// What a player owns besides money and points.
struct Belongings {
    std::map<int, Hero> heroes;  // by hero id
    std::map<int, int> souls;    // counts by hero id
    std::map<int, int> bag;      // counts by item id: goods, fragments, gems, and equipment that nobody wears
    std::map<int, int> runes;    // levels by rune id; a rune that wasn't learnt is missing
    /// By Formation. Read them with lineupOf(), which also knows one that wasn't saved yet.
    std::map<int, Lineup> lineups;
    bool operator==(const Belongings&) const = default;
};

/// What a map of counts or levels holds for an id, or something else when it doesn't know the id.
int countOf(const std::map<int, int>& counts, int id, int otherwise = 0);

Value toValue(const Belongings& belongings);
Belongings toBelongings(const Value& value);

}  // namespace localworld
