#pragma once

#include "localworld/Player.h"

namespace localworld {

/// What opens at a level of the player's team, by the ids of the table `buildopenprop`.
enum class Building { Arena = 3, Smithy = 4, Boss = 6, Skills = 7, SoulTree = 9, Tower = 14, Shop = 15, Runes = 46 };
bool isOpen(const Player& player, Building building);

/// True for a request that is made in a building which isn't open for the player yet. The game server refuses it before
/// the feature hears of it.
bool isClosed(const Player& player, int requestId);

}  // namespace localworld
