#pragma once

#include "formation/DMEmbattle.h"

#include <optional>
#include <string>
#include <vector>

/// A hero who fights for a floor of the tower, on either side.
struct TowerHeroEntry {
    int id = 0;
    int level = 0, star = 0, color = 0;  // the colour is his quality step
    int fomtIdx = 0;                     // his place, 1 to 6
};

/// The chest of the current floor was opened before, by a request whose answer got lost.
struct TowerChestGone {};

/// What the server says of the tower, a climb over floors that other players' teams guard.
///
/// It answers the requests of the tower's screen and of its line-up. Each good reply is posted again under its own
/// number, for the screen.
namespace TowerM {

void init();
void cleanup();
/// The tower's screen calls this when it opens. It hears what only matters to an open tower until the screen ends.
void registerMsg(Owner& screen);

// The climb

int getMaxTowerNum();
int getCurFloor();
/// Whether the highest floor is beaten. Then only a reset leads on.
bool getTopFloorWin();
/// The name says the opposite: true while a closed chest stands in the place of the current floor.
bool getOpenBox();
/// Called with false when the player has opened the chest and seen what was in it.
void setOpenBox(bool closed);
/// Whether a chest belongs under that floor.
bool getBoxInfoByIdx(int floor);

// What the current floor gives

int getRewardCoin();
/// The things that the floor may drop, items and gear.
const std::vector<int>& getRewardItems();

// Resets

/// How many resets are left today.
int getResetNum();
/// The diamonds that the next reset costs; 0 when it is free.
int getGoldReset();
/// The diamonds that one more reset costs. Nothing until the server has told it.
std::optional<int> getBuyNumMoney();

// The player's team, as it was told, saved or changed last

const std::vector<TowerHeroEntry>& getMFHeroList();
const std::vector<RuneRecord>& getMyRuneList();
/// The power of the team's heroes and runes.
int getFightValue();

// Who guards the current floor

std::string getEnDispName();
int getEnLv();
int getEnPower();
const std::vector<TowerHeroEntry>& getEFHeroList();
const std::vector<RuneRecord>& getEnRuneList();

}  // namespace TowerM
