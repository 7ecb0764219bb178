#pragma once

#include "localworld/World.h"

namespace localworld {

/// What a party fights for.
enum class PartyGoal { Stronghold, Tower };

/// Lets somebody invite the player to his party. No request leads into the party hall: this is the only way.
void inviteToParty(const World& world, Player& player, PartyGoal goal, int stronghold = 0);

}  // namespace localworld
