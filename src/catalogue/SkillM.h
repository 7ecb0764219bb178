#pragma once

#include "base/Value.h"

#include <string>

/// What the tables say of skills.
namespace SkillM {

const Value& getDB(int skillId);
std::string getDispName(int skillId);
std::string getDispDesc(int skillId);
/// What it does, with the numbers of that attack and skill level.
std::string getHurtDsc(int skillId, double attack, int level);
/// Its English name, by which the fight finds its close-up.
std::string getEnName(int skillId);

/// Skill points from a level to the next.
int getSkillUpNeedP(int skillId);
/// Coins from that level to the next.
int getSkillUpNeedCoin(int skillId, int level);

/// The movement of the figure.
std::string getActionName(int skillId);
/// The key of its sound.
std::string getSkillSound(int skillId);
/// How a fighter goes to his target: a row with `MoveType` and `PosType`.
const Value& getSkillEffectDBBySkillID(int skillId);
const Value& getSkillEffectDB(int effectId);

}  // namespace SkillM
