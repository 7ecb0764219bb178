#pragma once

#include "engine/Node.h"
#include "recruit/DMPub.h"

/// Fills the window that tells who a hero is, how he grows, what he can do, and what he is to the player.
void fillHeroInfo(Node& window, const PubHero& hero);
/// Fills the window that greets a hero who has joined.
void fillGainedHero(Node& window, const PubHero& hero);
