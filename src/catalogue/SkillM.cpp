#include "catalogue/SkillM.h"

#include "base/Text.h"
#include "catalogue/Rows.h"
#include "framework/functions.h"

const Value& SkillM::getDB(int skillId) {
    static const Table& skills = DB::getTable("skillprop");
    return rowAt(skills, skillId);
}

std::string SkillM::getDispName(int skillId) {
    const std::string name = getDispText(getDB(skillId), "Name");
    // Names that are keys of the fight as well begin with a small letter: "rebirth".
    return name.empty() ? name : upper(name.substr(0, 1)) + name.substr(1);
}
std::string SkillM::getDispDesc(int skillId) {
    return getDispText(getDB(skillId), "Dsc");
}
std::string SkillM::getHurtDsc(int skillId, double attack, int level) {
    return effectText(getDB(skillId), {{"Attack", attack}, {"Level", level}});
}
std::string SkillM::getEnName(int skillId) {
    return getDB(skillId)["Name_EN"].text();
}

int SkillM::getSkillUpNeedP(int skillId) {
    return getDB(skillId)["UpNeedSkillP"].integer();
}
int SkillM::getSkillUpNeedCoin(int skillId, int level) {
    return static_cast<int>(DB::result(getDB(skillId), "UpNeedCoin", {{"Level", level + 1}}));
}

std::string SkillM::getActionName(int skillId) {
    return getDB(skillId)["ActionName"].text();
}
std::string SkillM::getSkillSound(int skillId) {
    return getDB(skillId)["sound"].text();
}

const Value& SkillM::getSkillEffectDBBySkillID(int skillId) {
    return getSkillEffectDB(getDB(skillId)["EffectID"].integer());
}
const Value& SkillM::getSkillEffectDB(int effectId) {
    static const Table& ways = DB::getTable("skilleffectprop");
    return rowAt(ways, effectId);
}
