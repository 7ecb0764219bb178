#pragma once

#include "base/Value.h"
#include "effects/CAProgressUp.h"
#include "player/RewardEntry.h"

#include <vector>

/// What a fight has brought to the team and its heroes, read from the fight's reply.
namespace gains {

/// The rewards that the result shows as cards, out of the list `EncInfo`. Money and experience are shown elsewhere, and
/// talent points only after a victory.
std::vector<RewardEntry> itemsOf(const Value& encInfo, bool win);

/// What the team has after the fight, and the coins that it won.
struct Resources {
    int level = 0, experience = 0, coins = 0;
};
Resources resourcesOf(const Value& reply);

/// Who gains experience. Heroes and the team have columns of their own in the table of levels.
enum class Whose { Hero, Team };
int highestLevel();
/// The experience from a level to the next; 0 at the highest one.
int needed(Whose whose, int level);

/// A level, and the experience that is held within it.
struct Standing {
    int level = 0, experience = 0;
};
/// How a bar of experience rises during a fight.
struct Growth {
    std::vector<CAProgressUp::Level> levels{};  // one for each level that it passes; empty when a level is unknown
    double gained = 0;                          // the experience in all
    int before = 0, after = 0;                  // the levels
};
Growth calculateProgress(Whose whose, Standing before, Standing after);

/// How far a bar is filled that holds so much of its maximum. A bar without a maximum is full.
float percentOf(double value, double whole);

}  // namespace gains
