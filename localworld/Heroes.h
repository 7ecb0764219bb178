#pragma once

#include "localworld/Strength.h"

namespace localworld {

/// nullptr when the player hasn't recruited that hero:
///
///     ANSWER(msgid_P_FETTER_TIP_REQ) {
///         Hero* hero = findHero(player, request["HeroID"].integer());
///         if (!hero) return refusal(errcode::hero_not_exist);
///         hero->hasNewFetters = false;
///         return {};
///     }
Hero* findHero(Player& player, int id);
const Hero* findHero(const Player& player, int id);

/// Takes in a hero whom the player doesn't own yet. Heroes who have a bond with him get news for the player.
Hero& recruit(Player& player, int id);
/// Raises his level as far as the experience reaches. At the highest level that is allowed, the rest is lost. Gives how
/// much he has really gained.
int addExp(Hero& hero, int exp, int highestLevel);
/// A hero with so many stars needs no souls any more.
inline constexpr int kMostStars = 5;
/// The souls that a hero needs to join the player, or for his next star; 0 when he has them all.
int soulsNeeded(const Player& player, int id);

/// The equipment that the hero can wear in a slot, 1 to 6, at his quality step; 0 for none.
int gearFor(const Hero& hero, int slot);
/// Puts a new piece into its slot, over what he wore there. It doesn't come out of the bag: take() it first.
Piece& dress(Player& player, Hero& hero, int equipment);

// What replies hold about heroes.

/// A `HeroRecord`: an entry of `HeroLst` on the hero screen and in the smithy, also `HeroInfo` and `HeroIf`.
Value heroRecord(const Player& player, const Hero& hero);
/// All heroes of the player as such records.
Value heroList(const Player& player);
/// The list `SkillIf`: each skill with its level, and whether the hero's quality step has opened it.
Value skillList(const Hero& hero);
/// Those that are open, which the hero uses in fights.
Value learntSkills(const Hero& hero);
/// The list `HPower`: the power of every hero, for replies after which several have changed through a bond.
Value heroPowers(const Player& player);

}  // namespace localworld
