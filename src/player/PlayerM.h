#pragma once

#include "base/Value.h"

#include <string>

struct Reply;

/// Who plays. The game server owns every number here: the totals of each reply replace them.
struct Player {
    std::string dispName;
    int level = 0, exp = 0;
    int captain = 0;         // hero kind
    int coin = 0, gold = 0;  // gold counts the diamonds
    int vipLv = 0;
    int phyStrength = 0;  // stamina; may exceed its maximum
    int maxPhyStrength = 0;
    int phyStrengthCountDown = 0;  // seconds until the next point
    int yGod = 0, boneP = 0, skillP = 0;
    int power = 0;
    bool operator==(const Player&) const = default;
};

/// The player's record has changed. UpdateRoleInfo tells of every change; OnUpdatePlayerInfo leaves out some, such as
/// another captain.
struct UpdateRoleInfo {};
struct OnUpdatePlayerInfo {};
/// Another hero leads the player's heroes.
struct UpdateCaptain {};
/// Diamonds that the player paid for have arrived.
struct OnRechargeSuccess {};
/// The reward for the first payment can be claimed, or was claimed: a `PlayerM::RechargeState`.
struct UpdateFristRecharge {
    int TState = 0;
};

/// The player's record.
///
/// Managers and screens pass on what a reply says, as it came: a total that the reply lacks stays as it is.
namespace PlayerM {

void init(const Value& entered);
void cleanup();

/// Takes over whatever totals a reply carries (`CurCoin`, `CurGold`, `CurSkillP`, `CurPower`, `PSIf`), and tells the
/// screens when one has changed. The connection calls this for each good reply, so its handler needn't.
void takeTotals(const Value& reply);

/// Asks the server for a name. The player's first one is free; another one has a price in diamonds. The record gets it
/// with the answer, whether or not the screen is still there.
void askForName(const std::string& name, const Value& price = {});
/// Takes over what an answer to `askForName` says. A screen that hears it by itself, good or refused, calls this.
void takeNameAnswer(const Reply& reply);
/// Asks the server for the portrait of one of the player's heroes, who then leads them. The record gets him with the
/// answer, whether or not the screen is still there.
void askForCaptain(int heroKind);

// These tell the screens of the new value.
void setCoin(const Value& total);
void setGold(const Value& total);
/// Ignores the level that the player has already, and one below 1.
void setPlayLevel(const Value& level);
/// Ignores the power that the player has already.
void setCurPower(const Value& power);
/// Posts UpdateRoleInfo and UpdateCaptain.
void setCaptainID(int heroKind);

// These leave it to their callers to tell the screens, by `notifyPanelUpdate`.
void setName(const std::string& name);
void setVipLv(const Value& level);
void setSkillp(const Value& points);
void setExp(const Value& exp);
/// Takes the block `PSIf` of a reply: `CurPS` points, and `PRCD` seconds until the next one.
void setPhyStrength(const Value& block);
void setPhyStrengthValue(const Value& points);
/// Lets the stamina grow for which there was no room. Called when a fight has ended that lifted the team's level: on
/// the server there was room since the fight began.
void growMissedStamina();

/// Posts UpdateRoleInfo and OnUpdatePlayerInfo.
void notifyPanelUpdate();

/// The record itself. The screens don't hear of what is written into it.
Player& getBaseData();
std::string getPlayerId();
std::string getName();
/// Gives the name that the server was asked for and hasn't answered, or else the player's own.
std::string getAskedName();
inline constexpr int kLongestName = 12;  // as `textUnits` counts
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
/// Experience from this level to the next; 0 at the top.
int getUpNeedExp();
/// The highest normal stronghold that is open.
int getNIID();

/// Writes 2345678 as "2345K". Numbers up to a million stay whole.
std::string getNumDsc(double number);
std::string getDispCoin();
std::string getDispGold();

/// True once the team's level has changed. No screen reads it today, and nothing sets it back by itself.
bool getLevelChange();
void setLevelChange(bool changed);

enum RechargeState { NotPaid = 1, RewardClaimable = 2, ClaimedOrUnknown = 3 };
int getRechargeInfo();
void setRechargeInfo(int state);

/// How the main city was turned when the player left it.
struct CityRotation {
    float earth = 60, player = -65;
};
CityRotation getPos();
void setPos(CityRotation rotation);
/// The menu id of the building at which the captain stands; empty for none.
std::string getBuilding();
void setBuilding(const std::string& menuId);

}  // namespace PlayerM
