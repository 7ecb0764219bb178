#pragma once

#include "battle/Account.h"
#include "battle/Cue.h"

#include <map>
#include <string>
#include <vector>

/// What a step has to know of a fighter to show him.
struct Role {
    std::string figure;
    int model = 0;        // the hero whose looks he has
    bool shoots = false;  // he strikes from where he stands
    std::string attackSound{}, dieSound{};
};
using Cast = std::map<FighterId, Role>;

/// Gives a time to everything that a step shows.
///
/// The whole step is thought through before it begins, with the lengths of movements that the figures' files tell. So
/// nothing on the screen ever has to report that it is done, and every step has an end. What is shown when can't change
/// what it comes to: the amounts are counted already.
struct Score {
    std::vector<Cue> cues;  // in the order in which they come
    double length = 0;      // seconds, when everybody who lives stands at home again

    /// Seconds of it in which somebody is seen from nearby.
    double inCloseUps() const;

    /// `standing` tells who lives when the step begins, and `gathered` whether the player's elements were collected at
    /// the beginning of its round, so that a rune has to wait for them.
    static Score of(const BattleRecord::Step& step, const StepAmounts& amounts, const Cast& cast,
                    const std::map<FighterId, Account::Fighter>& before, bool gathered);
};
