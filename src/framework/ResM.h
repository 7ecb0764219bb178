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
/// Of a picture wherever it lies. "..._cn" gives that of the current language. Layouts name their pictures so.
std::string picture(std::string_view key);
bool has(std::string_view kind, std::string_view key);
/// Everything a scene loads before it begins: a map of kinds to maps of keys to paths.
const Value& group(std::string_view name);
/// Puts a shared resource on the list of what that scene loads, from now on. For what only the player and the fight
/// decide: `SceneM::setSceneParams` takes a function that is called in time. Keys that don't exist add nothing.
void addToGroup(std::string_view group, std::string_view kind, std::string_view key);
/// The same for any file, once.
void addPathToGroup(std::string_view group, std::string_view kind, std::string_view path);

}  // namespace res

/// Paths by what the data says: an item, a skill, a hero. Empty where there is nothing to show.
namespace ResM {

/// A new scene begins: its pictures have to be loaded again.
void init();
/// The row of a texture id, which the tables' icon columns hold, and the key in it.
const Value& getDB(const Value& textureId);
std::string getPname(const Value& textureId);
/// Loads the picture at the scene's first request.
std::string getTexturePath(std::string_view key);
std::string getFramePath(std::string_view key);
std::string getHeadIconPath(std::string_view heroName);
/// By "NAME_img".
std::string getHeroImgPath(std::string_view key);
std::string getSoundPath(std::string_view key);
/// Loads the sheet.
std::string getAtlasPath(std::string_view key);
/// Loads the figure and gives its name, by which it is made.
std::string getAnimationPath(std::string_view key);

/// What a scene has for itself; without a name, the scene that was begun last.
std::string getSceneTexturePath(std::string_view key, std::string_view scene = {});
std::string getSceneAtlasPath(std::string_view key, std::string_view scene = {});
std::string getSceneSoundPath(std::string_view key, std::string_view scene = {});
/// The name of the figure.
std::string getSceneAnimPath(std::string_view key, std::string_view scene = {});

/// The keys of their icons among the shared pictures.
std::string goodsID2Name(int goodsId);
std::string equipID2Name(int equipId);
std::string skillID2Name(int skillId);
std::string runeID2Name(int runeId);
std::string attribID2Name(int attributeId);
/// The name of its figure.
std::string heroID2Name(int heroId);

std::string getGoodIconPath(int goodsId);
/// The quality frame.
std::string getGoodIconPath2(int itemId);
std::string getEquipIconPath(int equipId);
std::string getSkillIconPath(int skillId);
std::string getRuneIconPath(int runeId);
std::string getAttrIconPath(int attributeId);
/// The frame of a quality grade, of whole things or of fragments.
std::string getFrameByColor(const Value& grade, bool chip = false);
std::string getImgByNum(int digit);

}  // namespace ResM
