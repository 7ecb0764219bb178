#pragma once

#include "base/Value.h"

namespace localworld {

/// What a row of `skillprop` or `runeprop` does in a fight. Both tables use the same columns for it.
struct Ability {
    explicit Ability(const Value& row);

    enum class Event { None = 0, IsHit = 1, Falls = 2, HasAttacked = 3 };
    /// The numbers that tables and records use.
    enum Effect { Drain = 1, Heal = 2, Thorns = 3, Counter = 4, Rebirth = 7, Cleanse = 9, Chase = 11 };

    struct Target {
        bool foes = false;
        enum { Nearest = 1, Weakest = 2, Strongest = 3, ByChance = 4, Oneself = 5 };
        int choice = Nearest, count = 1;
    };
    struct PlacedBuff {
        int kind = 0, attribute = 0, rounds = 0;
    };

    /// A number that grows with the level and the attack of whoever uses it.
    double number(const char* column, int level, double attack = 0) const;

    const Value& row;
    int id = 0;
    bool hurts = false;  // an attack, whose strength stands in "HurtValue"
    bool heals = false;  // friends, and does nothing else
    bool magic = false;  // a kind of blow that somebody may be immune to
    int defence = 0;     // the attribute that wards it off
    bool isUltimate = false;
    bool isActive = false;  // somebody can decide to use it; everything else waits for an event or always works
    Event event = Event::None;
    int effect = 0;
    const char* effectColumn = "SkillEffectParam1";
    PlacedBuff buff;
    Target target;
    int coolDown = 0;
    int blows = 1;  // how often it strikes each target
};

/// The ability of a skill or rune. Both throw when there is no such row, because a fight can't go on without it.
const Ability& skillOf(int id);
const Ability& runeOf(int id);

}  // namespace localworld
