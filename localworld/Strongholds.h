#pragma once

#include "localworld/Player.h"

namespace localworld {

// How a player stands with the campaign's strongholds. A stronghold is given by its row of `instanceprop`.

/// The most stars that he has won there; 0 before his first victory.
int starsAt(const Player& player, const Value& stronghold);
/// Remembers a victory. Gives the stars that he had before.
int win(Player& player, const Value& stronghold, int stars);
/// Whether the player has won the stronghold, may try it, or neither: G_DEF::INSTANCE_OPSTATE_PASS, ..._OPEN or
/// ..._LOCK.
int stateOf(const Player& player, const Value& stronghold);
/// Gives an error code when he may not fight there yet; 0 when he may.
int closedBy(const Player& player, const Value& stronghold);

/// Victories and sweeps that are left today.
int attemptsLeft(const Player& player, const Value& stronghold);
void useAttempts(Player& player, const Value& stronghold, int times = 1);

}  // namespace localworld
