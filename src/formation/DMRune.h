#pragma once

#include "formation/DMEmbattle.h"

/// The runes that a line-up carries, while the player chooses them. The server learns of them by `reqPlayerRunesSet`.
namespace DMRune {

/// Takes the reply that opens the choice for a line-up.
void InitData(EmbType type, const Value& reply);

/// The line-up for which the player chooses.
EmbType getType();
/// All runes that there are, those that the player hasn't learnt included.
const std::vector<RuneRecord>& getRunes();
/// The chosen runes in the order of their slots, without gaps.
std::vector<RuneRecord> getPlayerLst();

/// Puts a rune into the next slot. False when that slot isn't open, or the rune can't be chosen.
bool addPlayerEquRune(int runeId);
/// Takes a rune out. Those behind it move up.
void takeOutPlayerEquRune(int runeId);

/// Sends the choice. False when the server has refused just this one, and the screen can close without saving.
bool reqPlayerRunesSet();
/// The server has refused the choice that was sent.
void refused();

}  // namespace DMRune
