#pragma once

#include "localworld/Player.h"

namespace localworld {

// The tutorial's guides. The client never says which of them the player has seen; the server tells by what he has done.

/// How a guide stands, in the list `Guide` that the client gets at each log-in.
enum class GuideState { Pending, Done, Triggered };

/// The list of a new player.
Value newGuides();
/// Spares a player the guides that he can't follow any more, and those of the levels that he has reached if he played
/// before there were any.
void passGuides(Player& player);
/// Whether a guide of the tutorial leads the player, or is about to.
bool isLed(const Player& player);
/// Asks for a guide whose occasion has come, unless the player did by himself what it shows.
void triggerGuide(Player& player, int guide);

}  // namespace localworld
