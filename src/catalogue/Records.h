#pragma once

#include "framework/Reply.h"

#include <array>
#include <vector>

// What replies hold about heroes and things, as several rooms read it. Each record has a `read` that decodes it.

/// The attributes of a fighter by their ids, AttribM::HP to AttribM::Speed.
class AttrBlock {
public:
    /// A block of a reply, such as `BAttr`. What it lacks is 0.
    static AttrBlock read(const Value& block);

    int operator[](int attributeId) const;

private:
    std::array<int, 11> values_{};
};

/// A piece that a hero wears: an entry of `EquipIf`. EquipM tells what it is worth.
struct HeroEquip {
    static HeroEquip read(const Value& entry);
    const Value& db() const;

    int id = 0;
    int idx = 0;                // by which requests name the piece
    int level = 0;              // strengthened so often
    int color = 0;              // quality grade
    std::array<int, 4> gems{};  // by hole; 0 is an empty one
};

/// A skill of a hero: an entry of `SkillIf`.
struct SkillRecord {
    static SkillRecord read(const Value& entry);
    const Value& db() const;

    int id = 0, level = 1;
    bool isOpen = false;
    int openLv = 0;  // the quality step at which it opens
};

/// A hero of the player: an entry of `HeroLst`, also `HeroInfo` and `HeroIf`.
struct HeroRecord {
    static HeroRecord read(const Value& block);
    const Value& db() const;

    int id = 0;
    int level = 0, exp = 0;  // experience counts from the beginning of the level
    int color = 0;           // quality step
    int star = 0;
    int soulNum = 0;
    int power = 0;
    AttrBlock basicAttr{}, equipsAttr{}, skillsAttr{};
    int fomtIdx = 0;  // place in the normal line-up, 1 to 6; 0 for none
    std::vector<HeroEquip> equips{};
    bool isHistoryShow = false;  // he has news about a bond
};

/// Things of one kind in the bag: an entry of `EqpLst`, `GdsLst`, `ChipLst` or `GemLst`.
struct ItemStack {
    static ItemStack read(const Value& entry);
    const Value& db() const;

    int id = 0, num = 0;
};
