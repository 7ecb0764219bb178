#pragma once

#include "base/Value.h"

#include <string>

/// What the tables say of skills.
namespace SkillM {

const Value& getDB(int skillId);
std::string getDispName(int skillId);
std::string getDispDesc(int skillId);
/// What the skill does, with the numbers of that attack and skill level.
std::string getHurtDsc(int skillId, double attack, int level);
/// The English name of the skill, by which the fight finds its close-up.
std::string getEnName(int skillId);

/// The skill points that each next level costs.
int getSkillUpNeedP(int skillId);
/// The coins that lead from that level to the next.
int getSkillUpNeedCoin(int skillId, int level);

/// The movement with which a figure uses the skill.
std::string getActionName(int skillId);
/// The key of the skill's sound.
std::string getSkillSound(int skillId);
/// How a fighter goes to his target: a row with `MoveType` and `PosType`.
const Value& getSkillEffectDBBySkillID(int skillId);
const Value& getSkillEffectDB(int effectId);

}  // namespace SkillM
