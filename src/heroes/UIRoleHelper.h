#pragma once

#include "heroes/DMRole.h"

/// Fills the cells of the hero list, whose template stands in the screen's layout.
namespace UIRoleHelper {

/// Shows a hero of the player: his level, his stars, what he wears, and by a sun behind him whether he can grow.
void onUpdateOneOwnHeroPanel(Node& cell, const DMRole::OwnHero& hero);
/// Shows a hero who waits, with the souls that he needs.
void onUpdateOtherOwnHeroItem(Node& cell, const DMRole::WaitingHero& hero);

/// Shows anew what the hero wears, or could wear.
void onUpdateOwnHeroEquipInfo(Node& cell, const DMRole::OwnHero& hero);
/// Lets the sun stand only for news about a bond, as after the player has read of one.
void onUpdateOneHeroFetter(Node& cell, const DMRole::OwnHero& hero);

}  // namespace UIRoleHelper
