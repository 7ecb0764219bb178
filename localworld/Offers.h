#pragma once

#include "localworld/Rewards.h"

#include <string>

namespace localworld {

/// What players get for a fault of the game, once they claim it.
struct Offer {
    std::string issuer, name, description;
    Rewards rewards;
};
/// Offers it to a player. He is told at once, and again at each log-in until he has claimed it.
void offer(Player& player, const Offer& offer);

}  // namespace localworld
