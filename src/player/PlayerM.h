#pragma once

#include "base/Value.h"

#include <string>

/// Who plays. The game server owns every number: each reply's totals replace these.
struct Player {
    std::string dispName;
    int level = 0, exp = 0;
    int captain = 0;  // hero kind
    int coin = 0, gold = 0;
    int vipLv = 0;
    int phyStrength = 0;  // may exceed its maximum
    int yGod = 0, boneP = 0, skillP = 0;
    int power = 0;
};

/// The player's record has changed. Both are posted, for different screens.
struct UpdateRoleInfo {};
struct OnUpdatePlayerInfo {};
/// Another hero leads the player's heroes.
struct UpdateCaptain {};
/// Gems that the player paid for have arrived.
struct OnRechargeSuccess {};
/// The reward for the first payment can be claimed, or was claimed: a `PlayerM::RechargeState`.
struct UpdateFristRecharge {
    int TState = 0;
};

/// The player's record. Some setters tell the open screens, some leave that to their callers: the comments say which.
namespace PlayerM {

void init(const Value& entered);
void cleanup();

/// For what comes without news: the bag and the shops write here.
Player& getBaseData();
std::string getPlayerId();

// These tell the screens
void setCoin(int coin);
void setGold(int gold);
/// Ignored when it is none, or the same.
void setPlayLevel(int level);
void setCurPower(int power);
/// Posts UpdateRoleInfo and UpdateCaptain.
void setCaptainID(int heroKind);
/// Posts UpdateRoleInfo and OnUpdatePlayerInfo.
void notifyPanelUpdate();

// These don't
void setName(const std::string& name);
void setVipLv(int level);
void setSkillp(int points);
void setExp(int exp);
/// The block `PSIf` of a reply: points, and seconds until the next. A reply without one changes nothing.
void setPhyStrength(const Value& block);
void setPhyStrengthValue(int points);

std::string getName();
int getVipLv();
int getCoin();
int getGold();
int getSkillp();
int getExp();
int getPlayLevel();
int getCurPower();
int getCaptainID();
int getCurPhyStrength();
int getMaxPhyStrength();
/// Seconds until the next point.
int getPhyStrengthCountDown();
/// Experience from this level to the next; 0 at the top.
int getUpNeedExp();
/// The highest normal stronghold opened.
int getNIID();

/// "2345K" above a million.
std::string getNumDsc(double number);
std::string getDispCoin();
std::string getDispGold();

/// Set by a new level, taken back by the battle after a win.
bool getLevelChange();
void setLevelChange(bool changed);

enum RechargeState { NotPaid = 1, RewardClaimable = 2, ClaimedOrUnknown = 3 };
int getRechargeInfo();
void setRechargeInfo(int state);

// Where the main city stood when it was left
struct CityRotation {
    float earth = 60, player = -65;
};
CityRotation getPos();
void setPos(CityRotation rotation);
/// The menu id of the building at which the captain stands; empty for none.
std::string getBuilding();
void setBuilding(const std::string& menuId);

}  // namespace PlayerM
