#pragma once

#include "base/Value.h"

#include <string>
#include <string_view>

/// The resource table. It gives the path of a picture, sound, figure or layout by its key, which is the file's name
/// without folder and ending. The build writes the table from the files that it finds.
///
/// A key that the table lacks gives an empty text, and an error in the log. The kinds are "textures", "atlas", "json",
/// "sounds", "fonts", "animations" and "effects". What belongs to one scene or to `common` is a group.
namespace res {

/// Reads the table again, at the start and after an update.
void load();
std::string texture(std::string_view key);
std::string sound(std::string_view key);
std::string animation(std::string_view key);
std::string effect(std::string_view key);
std::string font(std::string_view key);
/// Gives the path of what belongs to a group: `res::of("loginScene", "json", "Login")`.
std::string of(std::string_view group, std::string_view kind, std::string_view key);
/// Gives the path of a picture that all screens share.
inline std::string common(std::string_view key) {
    return of("common", "textures", key);
}
/// Gives the path of a picture in whatever group it lies. A key that ends in "_cn" gives the picture of the current
/// language. Layouts name their pictures in this way.
std::string picture(std::string_view key);
bool has(std::string_view kind, std::string_view key);
/// Gives all that is loaded before a scene begins: under each kind, the paths by their keys.
const Value& group(std::string_view name);
/// Adds something to what a scene loads, when only the player or the fight decides that it is needed. The function that
/// `SceneM::setSceneParams` takes is the place to call this. A key that the table lacks adds nothing.
void addToGroup(std::string_view group, std::string_view kind, std::string_view key);
/// Takes back what `addToGroup` has added. Otherwise each fight would also load the fighters of all fights before it.
void forgetAdded(std::string_view group);
/// Adds a file to what a scene loads, by its path.
void addPathToGroup(std::string_view group, std::string_view kind, std::string_view path);

}  // namespace res

/// Gives paths by what the data says: the icon of an item, the head of a hero. Where there is nothing to show, the path
/// is empty.
namespace ResM {

/// Called when a new scene begins, whose pictures have to be loaded again.
void init();
/// Gives the row of a texture id. Tables hold such ids in their columns for icons.
const Value& getDB(const Value& textureId);
/// Gives the key that stands in the row of a texture id.
std::string getPname(const Value& textureId);
/// Gives the path of a shared picture, and loads the picture when the scene first asks for it.
std::string getTexturePath(std::string_view key);
/// Like `getTexturePath`, for a key that may be empty.
std::string getFramePath(std::string_view key);
std::string getHeadIconPath(std::string_view heroName);
/// The key is the hero's name with "_img" behind it.
std::string getHeroImgPath(std::string_view key);
std::string getSoundPath(std::string_view key);
/// Gives the path of a sheet of pictures, and loads it.
std::string getAtlasPath(std::string_view key);
/// Loads a figure, and gives its name back.
std::string getAnimationPath(std::string_view key);

// What belongs to one scene. Without a name, that is the scene that was loaded last.
std::string getSceneTexturePath(std::string_view key, std::string_view scene = {});
std::string getSceneAtlasPath(std::string_view key, std::string_view scene = {});
std::string getSceneSoundPath(std::string_view key, std::string_view scene = {});
/// Gives the name of the figure, not its path.
std::string getSceneAnimPath(std::string_view key, std::string_view scene = {});

// The keys of icons, by the ids of what they show
std::string goodsID2Name(int goodsId);
std::string equipID2Name(int equipId);
std::string skillID2Name(int skillId);
std::string runeID2Name(int runeId);
std::string attribID2Name(int attributeId);
/// Gives the name of a hero's figure.
std::string heroID2Name(int heroId);

// The paths of icons, by the ids of what they show
std::string getGoodIconPath(int goodsId);
/// Gives the frame that shows the quality of an item or a piece of gear.
std::string getGoodIconPath2(int itemId);
std::string getEquipIconPath(int equipId);
std::string getSkillIconPath(int skillId);
std::string getRuneIconPath(int runeId);
std::string getAttrIconPath(int attributeId);
/// Gives the frame of a quality grade, for a whole thing or for its fragments.
std::string getFrameByColor(const Value& grade, bool chip = false);
/// Gives the picture of a digit.
std::string getImgByNum(int digit);

}  // namespace ResM
