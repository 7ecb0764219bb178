#pragma once

#include "base/Owner.h"
#include "formation/EmbType.h"
#include "framework/Reply.h"

/// A line-up has come from the server, and stands in `DMEmbattle`.
struct EmbUpdatePanel {};
/// The server has taken the line-up that the formation screen sent.
struct EmbClosePlane {};
/// The server has taken the line-up that the hero pool sent.
struct EmbSelPlane {};
/// The server has told the normal line-up, or has taken a new one. `reply` says who fights: `HeroNum` and `HeroLst`. It
/// may also hold heroes without a place.
struct RefreshAreanData {
    Value reply;
};
/// The server has taken a new normal line-up.
struct RefreshBossFightPlayersData {
    Value reply;
};
/// A changed line-up is on its way to the server. The arena draws its challenge panel anew.
struct RefreshArean {};
/// The line-up or the runes of the tower or the Soul Tree were saved. Who prepares a fight there shows them anew.
struct ReLoadFight {};

/// Opens and saves the normal line-up, and knows which line-up the player means.
namespace EmbattleM {

void init();
void cleanup();

/// Says which line-up the menu opens while a screen is open. Of several such screens the one that has opened last
/// decides, so that the arena over the tower leads to its own line-up.
void setHeroType(Owner& screen, EmbType type);
/// The normal line-up, when no open screen means another one.
EmbType getHeroType();

// For the managers of all line-ups
/// Takes the reply that opens a line-up, and has it shown.
void lineupOpened(EmbType type, const Reply& reply);
/// Takes a good reply to a save, and closes the screen that sent it.
void lineupSaved();
/// Takes a refusal of a save, and tells the player why.
void lineupRefused(const Reply& reply);

}  // namespace EmbattleM
