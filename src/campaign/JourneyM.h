#pragma once

#include "campaign/Journey.h"

#include <optional>
#include <string>

/// Another type of the campaign was loaded, or its strongholds have changed. An open map draws itself anew.
struct UpDateTextureMap {
    bool stays = false;  // true: the player stays at the chapter that he looks at
};
/// The player has claimed a chest.
struct UpDateBox {
    int chapter = 0;
};
// The server refused a campaign fight: the player has no attempts left, or not enough stamina. Who hears it sells them.
struct OnBuyTimesTouch {};
struct OnBuyPhy {};

/// The campaign: what the server says of it, and the way into its map, its fights and its rewards.
namespace JourneyM {

void init();
void cleanup();

/// Opens the campaign as soon as the server has answered. Other features come here by
/// `MenuM::gotoMenu(MenuM::eMenu_Battle, state, {{"nType", idx}, {"bLogo", true}})`:
///
///     nType       the name of a type ("Ordinary", "Elite", "Epic"), or the `Idx` of a stronghold to show
///     bLogo       true marks that stronghold
///     tbFormType  "repeat" marks it again after a fight; else "normal"
void enter(const Value& params = {});
/// Asks the server how the loaded type stands now. The events above tell the open screen.
void refresh();
/// Shows the map once more, with what was loaded last, in the place of a stronghold.
void showPlane();

// What is loaded

const Journey& journey();
/// The number of the loaded type in tables, from 1.
int getBypeMonsterIdx();
int getUnlockChapterNum();
/// The stronghold that comes next in a chapter; 10 when the whole chapter is open.
int getLocalChLevelId(int chapter);
const std::string& tbFormType();

/// The stronghold that the map shows, and of which the screens speak.
Site shown();
Idx shownIdx();
/// Remembers a stronghold, so that the map shows it when the player comes back.
void setBackUp(Site site);
/// Forgets the strongholds of all types: the map then begins at the one that comes next.
void forgetBackUps();

/// The stronghold for whose sake the map was opened, if it has to be marked.
std::optional<Site> marked();
/// True when the player can't fight yet where he wanted to go.
bool OutInstance();

/// The stars that the last fight has won at a stronghold, told once: the first new one, from 1. 0 when there is none.
int takeNewStars(Site site);
/// Says once whether the team has reached a new level since the map was shown last.
bool takeUnlockJourneyType();

// Rows of the tables. A missing one leaves an error line.

const Value& getDB(Idx idx);
const Value& getBaseDB(JourneyType type);
/// Gives nothing for a chapter without chests.
std::optional<ChestPrize> getBoxDBByMap(int chapter, int chest);

// What the player does

/// Tells the player that he has to win this stronghold first.
void tellToWin(Idx idx);
/// Asks for a fight. Its reply opens the scene of fights.
void fight(Idx idx);
/// Asks for so many fights at once that needn't be shown.
void sweep(Idx idx, int times);
/// Claims a chest, 1 to 3.
void receiveBox(int chapter, int chest);

}  // namespace JourneyM
