#pragma once

#include "base/Value.h"

#include <optional>

/// How the player stands at the Soul Tree: the block `YIf` of its replies.
struct YIf {
    static YIf read(const Value& block);

    int MIdx = 1;  // the foes who wait for him, a row of `ygodinstanceprop`; 0 when none do
    // The leader of the foes, a hero; without one, HeroID is 0.
    int HeroID = 1, Star = 0, Level = 0;
    int MPower = 1;       // of all foes together
    int MulEnc = 1;       // by which their rewards are multiplied
    int RefreshNum = 1;   // refreshes left
    int CanBuyChalN = 0;  // purchases of refreshes left today
};

/// The server has refused to send other foes. The old ones are still there.
struct YGodRefreshRefused {};

/// What the server says of the Soul Tree, where new foes wait every day, and what its tables say. The replies to open,
/// refresh, buy and clear are told on by their numbers; a fight begins by itself.
namespace YGodM {

void init();
void cleanup();

const YIf& getYGodIf();
/// The seconds that the team still has to rest, before it can fight or refresh again.
int getCD();
/// True until the player has foes for the first time today.
bool RefreshFlag();
/// How often he has revived his team in the last fight against the same foes.
int revivedCnt();
/// True from the moment that the Soul Tree opens for the player to his next log-in. Until then the player isn't asked
/// for a difficulty.
bool isFirst();

/// Asks for a fight against the foes who wait. After a defeat, the team can be revived for it with a boost: 1 life,
/// 2 attack, 3 physical or 4 magic defence.
void fight(int boost = 0);

/// The row of a group of foes, or nothing.
const Value& getyGodInstanceProp(int MIdx);
/// The row of a difficulty, from 1.
const Value& getLevelBaseProp(int difficulty);
/// The row of a revival, from 1.
const Value& getReviveProp(int number);

/// Stamina that a fight costs.
int getFightCost();
/// Diamonds that it costs to skip so many seconds of rest. Gives nothing when it can't be skipped.
std::optional<int> getGoldByTime(int seconds);
/// Diamonds for the next purchase of refreshes, after so many today.
int getGoldByRefreshNum(int boughtNum);
/// Refreshes in one purchase.
int getReshshTimes();

}  // namespace YGodM
