#pragma once

#include "battle/BattleRecord.h"

#include <cstddef>
#include <map>
#include <optional>
#include <vector>

/// Names the entry of a step that changes somebody's life.
struct Cause {
    enum List { Before, Hit, Effect, BuffEffect, TransferEnd } list = Hit;
    std::size_t entry = 0;                 // its place in that list
    std::optional<std::size_t> passive{};  // the passive whose list it is, instead of the action's own

    bool operator==(const Cause&) const = default;
};

/// One change of a fighter's life.
struct Amount {
    Cause cause;
    FighterId who = 0;
    int life = 0, fullLife = 0, anger = 0;  // after it
    std::optional<int> number{};            // what is shown over him
    bool gain = false;                      // the number is green instead of red
    bool flinches = false;                  // he is struck, not only drained
    bool falls = false, rises = false;
    std::optional<std::size_t> rebirth{};  // the passive by which he gets up again at once after this fall
};

/// Everything that a step changes, in the order in which the server has counted it.
struct StepAmounts {
    std::optional<int> actorAnger;  // after his own gain or loss
    std::vector<Amount> amounts;
    std::vector<bool> passivePlays;  // for each passive; one whose owner has fallen isn't seen
};

/// Keeps the life, its maximum and the anger of everybody during a wave. It adds up a step at once, in the order of the
/// record. When the changes are shown is decided elsewhere and can't alter the result.
class Account {
public:
    struct Fighter {
        int life = 0, fullLife = 0, anger = 0;
    };

    Account() = default;
    explicit Account(const BattleRecord::Wave& wave);

    const std::map<FighterId, Fighter>& all() const { return fighters_; }
    StepAmounts take(const BattleRecord::Step& step);

private:
    std::map<FighterId, Fighter> fighters_;
};

/// The one effect of a passive that is a blow of its owner; nothing when it has none.
std::optional<std::size_t> blowOf(const BattleRecord::Passive& passive);
