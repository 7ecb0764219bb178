#pragma once

#include "base/Value.h"
#include "battle/BattleRecord.h"
#include "framework/Reply.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

class Node;

/// The fight that was asked for doesn't come: the server has refused it, or its answer got lost.
struct FightCalledOff {};
/// The player skips the rest of the fight.
struct PassBattle {};
/// The fight is shown again from its beginning. BattleM has already gone back to it.
struct ReplayBattle {};

// The screens that show a result post these.
struct ExitCallBack {};      // the player leaves the fight
struct NextCallBack {};      // he goes on to the next stronghold
struct RebattleCallBack {};  // he fights the same foes again
struct ReplayCallBack {};    // he wants to see the fight once more

/// The fight that the player sees, or saw last. The managers of campaign, arena and the others ask for it here, and
/// hand over what the server has decided:
///
///     void TowerM::fight() { BattleM::request(msgid_P_CLIMBTOWER_REQ, {{"ID", state.floor}}, state.floor); }
///
///     void onFought(const Reply& reply) {
///         if (BattleM::begin(reply)) state.floor = reply["CurTIF"]["CurID"].integer();
///     }
///
/// From the request until the result has been seen, news of a new level wait. They wait no longer when the fight
/// doesn't come or is left.
namespace BattleM {

enum BattleType {
    TYPE_INSTANCE = 1,
    TYPE_ARENA,
    TYPE_TOWER,
    TYPE_TEAM_INSTANCE,
    TYPE_TEAM_TOWER,
    TYPE_SNATCH,
    TYPE_FIRST_BATTLE,
    TYPE_YGOD,
    TYPE_BOSS,
    TYPE_ARENA_PLAYBACK
};

void init();
void cleanup();

/// Asks the server for a fight. `id` names what is fought for: a stronghold by its `Idx`, a floor of the tower, or a
/// group of the Soul Tree.
void request(int message, const Value& body = Value::object({{"Ext", 0}}), std::optional<int> id = {});
/// Takes the fight over from its reply, and opens the scene in which it is shown. Gives false when the reply holds no
/// fight that can be shown: then the last one stays.
bool begin(const Reply& reply);
/// The screen that tells how the fight ended has shown everything.
void resultSeen();

/// Takes a fight over from the text of its reply, as `begin` does, without opening its scene.
bool onBattleMsg(int messageId, const std::string& text);

/// What is fought for, until the player has left the fight.
std::optional<int> getBattleID();
void setBattleID(std::optional<int> id);
BattleType getBattleType();

/// The fight; one without waves when there was none yet.
const BattleRecord& record();
/// The whole reply, with what the result screens show: rewards, experience, the rank.
const Value& reply();
/// The stars that a campaign fight has won, 0 to 3.
int getScore();
/// Life at the end of the fight. When the fight was played to its end, that is the life that the player saw.
const std::map<FighterId, int>& loadFightOverData();
void saveFightOverDataByClient(std::map<FighterId, int> life);

/// Closes the fight when its result is shown, and gives the player what it has won. A later call, as after a replay,
/// gives nothing.
void battleEnd(bool win);
/// Asks the server for the same campaign fight again.
void reBattle();
/// Goes back to the beginning of the fight, and posts ReplayBattle.
void replay();

// How fast fights are shown. The choice lasts until the program ends.

/// The number of the chosen speed, from 1.
int speedIndex();
/// Chooses the next speed, or the first one again after the last.
void nextSpeed();
/// The time scale of the chosen speed.
double getSpeed();

// What the battle scene loads before the fight begins

struct Members {
    std::vector<int> own, foes;  // kinds; each comes once
};
Members getAllMemberID();
std::vector<int> getAllSkillID();
std::vector<int> getAllBuffID();

/// What fights ask of the rooms above.
struct RoomsAbove {
    /// Adds to the scene of a fight what tells how it ends, and leads on from there.
    std::function<void(Node& scene)> addResult = [](Node&) {};
    /// 0 when a party fights for a stronghold, 1 when it climbs the tower.
    std::function<int()> getTeamType = [] { return -1; };
    /// Lets people speak before a wave of that number, or after the fight with the number 3, and then goes on.
    std::function<void(std::optional<int> battleId, bool after, int group, std::function<void()> then)>
        createInstanceDialog = [](auto, auto, auto, auto then) { then(); };
};
RoomsAbove& above();

}  // namespace BattleM
