#pragma once

#include "localworld/Player.h"

namespace localworld {

/// Turns a new player into one who has played up to a team level. The same level always makes the same player:
///
/// - He owns most heroes. Of the others he has souls, for some of them enough to recruit them.
/// - Five heroes stand in the normal line-up, at his level, dressed and half strengthened. The one on place 1 has all
///   that he needs to advance.
/// - The other heroes wear nothing. What the next five could wear lies in the bag.
/// - He has won the strongholds of all levels below his, most of them with three stars.
/// - He has money, points, some goods of every kind, and the runes that his level allows, loaded into the open slots.
void makeVeteran(Player& player, int level);

}  // namespace localworld
