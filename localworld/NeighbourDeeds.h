#pragma once

#include "localworld/Player.h"
#include "localworld/World.h"

#include <string>

namespace localworld {

/// What a neighbour does for a player a moment later, as somebody does who sits at another machine.
enum class NeighbourDeed {
    Welcome = 1,  // accepts the player's friendship, and greets him
    Greet,
    Answer,   // to a private message
    GiveBack  // stamina that the player has given him
};
/// A deed that is planned already, such as the answer to an earlier message, isn't planned twice.
void plan(Player& player, NeighbourDeed deed, int neighbour);

/// Writes a private message to somebody who has the writer among his friends or applicants. It waits until he has read
/// it, also when he isn't in the game.
void whisper(World& world, Player& to, int from, const std::string& content);
/// Puts stamina into somebody's mailbox, in the name of a friend.
void sendStamina(const World& world, Player& to, const std::string& from);

}  // namespace localworld
