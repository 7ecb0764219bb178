#pragma once

#include "localworld/Player.h"

#include <array>

namespace localworld {

/// The attributes of a fighter by their ids, 11 (HP) to 21 (speed).
class Attributes {
public:
    static constexpr int kFirst = 11, kLast = 21;

    /// The attributes of a table's row that has a column for each, as monsters have.
    static Attributes of(const Value& row);

    int operator[](int id) const;
    /// An id that no attribute has changes nothing.
    void add(int id, int amount);
    /// The block that `BAttr`, `EAttr`, `SAttr` and `Attr2` of replies are: `HP`, `Attack` and so on.
    Value block() const;

private:
    std::array<int, kLast - kFirst + 1> values_{};
};

/// What a hero is worth in a fight, and where it comes from.
struct Strength {
    Attributes own, gear, skills, fetters;
    int skillPower = 0;

    Attributes total() const;
    /// The power that the game shows.
    int power() const;
};

/// What a row of the skill table, learnt to this level, adds to the power.
int skillPower(const Value& skill, int level);
/// The one place where a hero's attributes and power are worked out, for replies and for fights.
Strength strengthOf(const Player& owner, const Hero& hero);
/// For a hero who belongs to no player. `stars` are the stars of the heroes beside him by their ids, for his bonds.
Strength strengthOf(const Hero& hero, const std::map<int, int>& stars = {});

}  // namespace localworld
