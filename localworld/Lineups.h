#pragma once

#include "localworld/Heroes.h"

namespace localworld {

inline constexpr int kPlaces = 6;  // on which the fighters of a team stand
enum class Formation { Normal = 1, Tower = 2, SoulTree = 3 };

/// A formation that was never saved is as the normal one.
const Lineup& lineupOf(const Player& player, Formation formation);
/// Gives a formation to be changed. One that was never saved begins as a copy of the normal one.
Lineup& editLineup(Player& player, Formation formation);

/// Whether the normal formation has a free place, and the player a hero for it.
bool canPlaceAnother(const Player& player);
/// Where a hero stands, 1 to 6; 0 when he isn't placed.
int placeOf(const Player& player, int hero, Formation formation);

/// The power of a formation's heroes and runes. The normal one's is the player's power, `CurPower` and `Power` of
/// replies.
int powerOf(const Player& player, Formation formation = Formation::Normal);
int runePower(int rune, int level);

/// Takes over the heroes of a save request, its `HFmtIf`. Gives an error code; 0 when it was done.
int saveHeroes(Player& player, Formation formation, const Value& heroes);
/// Takes over the runes of a load request, its `RuneLodingQueue`. Gives an error code; 0 when it was done.
int saveRunes(Player& player, Formation formation, const Value& runes);

// What replies hold about line-ups.

/// The reply that opens a formation: `HeroNum`, `HeroLst` with everybody whom the player owns, and `RuneLst`.
Value openFormation(const Player& player, Formation formation);
/// An `EmbHeroRecord`: an entry of `HeroLst` of a formation and of the tower's `MycInfo`.
Value placedHero(const Player& player, const Hero& hero, Formation formation);
/// The list `THeroLst` or `MyIf`: only who is placed, briefly, with `HeroID`, `Level`, `Color`, `Star` and `FomtIdx`.
Value teamList(const Player& player, Formation formation);
/// The list `RuneLst`, `RuneList` or `FormtRune`: the runes of a formation.
Value runeList(const Player& player, Formation formation);
/// The list `RuneEditQueue`: all runes that there are, with level 0 until they are learnt.
Value runeEditQueue(const Player& player, Formation formation);

}  // namespace localworld
