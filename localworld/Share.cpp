// The reward for telling friends of the game. No message tells whether a player has, so each can claim it once.

#include "localworld/Activity.h"

namespace localworld {

ACTIVITY(Activity::Share, shareReward) {
    return {claims(player, item) > 0 ? ItemState::Claimed : ItemState::Claimable};
}

}  // namespace localworld
