#pragma once

#include "base/Owner.h"
#include "player/RewardEntry.h"

// Loads what a reveal needs in the background, so that it runs smoothly from the first frame.

/// For the altar: everything that all draws share.
void preloadReveal(Owner& owner);
/// For a draw: the icon of a gift, and the figure of a hero.
void preloadGift(Owner& owner, const RewardEntry& gift);
