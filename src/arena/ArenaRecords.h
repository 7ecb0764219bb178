#pragma once

#include "base/Value.h"

#include <string>
#include <vector>

/// Somebody who fights for a player of the arena: an entry of `THeroLst`.
struct ArenaHero {
    static ArenaHero read(const Value& entry);

    int id = 0;
    int level = 0, color = 0, star = 0;
    int place = 0;  // in the line-up, 1 to 6
};

/// A player of the arena: `Myself`, or an entry of `ChaPlayerLst` or `RankIF`.
struct ArenaPlayer {
    static ArenaPlayer read(const Value& block);

    std::string id{}, name{};
    int captain = 0;  // the hero who leads his heroes
    int level = 0, rank = 0, power = 0;
    int wins = 0;
    std::vector<ArenaHero> team{};
    std::vector<int> runes{};  // in the order of their slots, without gaps

    Value received{};  // a challenge sends parts of the block back as they came
};

/// A fight of the player's log: an entry of `LogIF`.
struct ArenaLogEntry {
    static ArenaLogEntry read(const Value& entry);

    int idx = 0;  // by which a replay names it
    std::string other;
    bool challenged = false;  // by the player; else he was challenged
    bool challengerWon = false;
    int rankBefore = 0, rankAfter = 0;  // of the challenger. Whom he has beaten takes the rank that he had before
    int secondsAgo = 0;
    int skillPoints = 0, coins = 0, honour = 0;  // that the player got
};
