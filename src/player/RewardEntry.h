#pragma once

#include "base/Value.h"

#include <optional>
#include <vector>

/// One reward, as screens, mails and tables show it: `RewardEntry{.kind = RewardEntry::Item, .count = 2, .id = 20001}`.
struct RewardEntry {
    enum Kind {
        Locked = -1,  // a slot that opens at the level `count`
        Coins = 1,
        Diamonds,
        Stamina,
        Item,
        ItemOrHero,  // a hero is whole only when `chip` is false
        SkillPoints,
        Experience = 8,
        Souls = 17,
        Hero,
        Rune,
        Honour,
        TalentPoints,
        DragonSouls  // coins of the boss's lair
    };
    /// One of `Kind`; any other number is itself the id of an item. Without a kind it is an empty slot.
    std::optional<int> kind = {};
    int count = 0;
    int id = 0;                     // of the item, hero or rune
    std::optional<bool> chip = {};  // whether a hero's id stands for his souls
};

/// Gives the kind that a table or a reply names. Its number 19 stands for a rune, or without an id for dragon soul
/// coins.
int rewardKind(int kind, int id);
/// Reads the rewards of a row of any table, whose columns are called `EncResID1` and on, `EncResID` or `EncType`, or
/// those of the list `EncInfo` of a reply. Points that have no picture are left out of that list.
std::vector<RewardEntry> rewardsOf(const Value& from);

/// Reads the rewards of a day on which the player signs in: the main one first, then what comes besides.
std::vector<RewardEntry> rewardsOfDay(const Value& day);

/// Reads what a player has got with a hero or souls, an entry of the list `HeroPopInfo`: one whole hero, or his souls.
RewardEntry heroGained(const Value& outcome);
/// Reads all that a reply has brought the player: its `EncInfo` first, then the heroes and souls in its `HeroPopInfo`.
std::vector<RewardEntry> rewardsGained(const Value& reply);
