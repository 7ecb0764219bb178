#pragma once

#include "base/Value.h"

#include <string>
#include <string_view>

/// The resource table: paths by key, as the build found them.
namespace res {

/// Reads it again, at start-up and after an update.
void load();
/// The path of a shared resource; the empty text, after an error line, for a key the table lacks.
std::string texture(std::string_view key);
std::string sound(std::string_view key);
std::string animation(std::string_view key);
std::string effect(std::string_view key);
std::string font(std::string_view key);
/// Of a group ("common", "loginScene", ...), its kinds "textures", "atlas", "json", "sounds", "animations", "effects".
std::string of(std::string_view group, std::string_view kind, std::string_view key);
inline std::string common(std::string_view key) {
    return of("common", "textures", key);
}
bool has(std::string_view kind, std::string_view key);
/// Everything a scene loads before it begins: a map of kinds to maps of keys to paths.
const Value& group(std::string_view name);
void addToGroup(std::string_view group, std::string_view kind, std::string_view key);

}  // namespace res

/// Paths by what the data says: an item, a skill, a hero.
namespace ResM {

void init();
const Value& getDB(const Value& textureId);
std::string getPname(const Value& textureId);
std::string getTexturePath(std::string_view key);
std::string getFramePath(std::string_view key);
std::string getHeadIconPath(std::string_view heroName);
std::string getHeroImgPath(std::string_view heroName);
std::string getSoundPath(std::string_view key);
std::string getGoodIconPath(int goodsId);
std::string getGoodIconPath2(int itemId);
std::string getEquipIconPath(int equipId);
std::string getSkillIconPath(int skillId);
std::string getRuneIconPath(int runeId);
std::string getAttrIconPath(int attributeId);
std::string getFrameByColor(const Value& grade, bool chip = false);
std::string getImgByNum(int digit);

/// What a scene needs beyond its group depends on the player and the fight: its room registers who adds that.
void setSceneResources(std::string_view scene, void (*add)());
void addSceneResources(std::string_view scene);

}  // namespace ResM
