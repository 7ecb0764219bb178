#pragma once

#include "arena/ArenaRecords.h"
#include "base/Owner.h"

#include <optional>

/// What the server has told of the arena. Its replies are heard only while the arena's screen stands; each good one is
/// then posted by its number for the panels. ArenaRules.h has the prices and rewards.
namespace ArenaM {

void init();
/// From now on the screen's replies come here, until the screen ends. A new screen takes them over from an older one.
void registerMsg(Owner& screen);

// The player himself

/// The player's entry. It has no rank until the server has answered.
const ArenaPlayer& getDataPlayer();
int getCurRank();
/// The best rank that the player has ever had.
int getHMaxRank();
int getMyPower();

// The player's rivals, as they stand on the screen

const std::vector<ArenaPlayer>& getFighters();
/// Gives the rival of that rank, or nothing.
const ArenaPlayer* getPlayerInfoByRank(int rank);
/// The rank of the rival whom the player has chosen; 0 for none.
int getRankClick();
void setRanckClick(int rank);

// The player's attempts

int getChaAmount();  // left today
/// The number of the next purchase of attempts today, from 1; 0 while the server hasn't answered.
int getBuyedNum();
int getCanBuyNum();  // purchases left today
/// The seconds that the team still rests after a lost fight.
int getCD();

// What the player can look at

const std::vector<ArenaPlayer>& getRankData();
/// The player's last fights, the newest first.
const std::vector<ArenaLogEntry>& getArenaLogData();

/// What last night's rank has earned the player.
struct NightReward {
    int rank = 0, coins = 0, diamonds = 0;
};
/// Gives nothing when the last look at the arena brought no reward.
std::optional<NightReward> getRewardDesc();

/// Whether the player has worshipped the first, second or third place today.
bool getWorship(int place);
/// Says what a worship has brought, by its reply.
std::string getWorshipDesc(const Value& reply);

}  // namespace ArenaM
