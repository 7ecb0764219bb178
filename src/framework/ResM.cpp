#include "framework/ResM.h"

#include "base/Files.h"
#include "base/Log.h"
#include "db/DB.h"
#include "engine/Skeleton.h"
#include "engine/Textures.h"
#include "framework/SceneM.h"
#include "framework/functions.h"

#include <set>

namespace {

constexpr const char* kTable = "res/asset/res.json";

struct State {
    Value table;
    std::set<std::string, std::less<>> seen;  // the shared pictures that the scene has asked for
    struct Added {
        std::string group, kind, key;
    };
    std::vector<Added> added;  // what only the next visit of a scene needs
};
State state;

const Value& table() {
    if (state.table.isNothing()) res::load();
    return state.table;
}

std::string pathIn(const Value& kinds, std::string_view group, std::string_view kind, std::string_view key) {
    const Value& path = kinds[kind][key];
    if (!path.isText()) echoError("no resource {} among {}{}{}", key, group, group.empty() ? "" : " ", kind);
    return path.text();
}

/// Where a table names the icon of an id, and what the log says when there is none.
struct IconColumn {
    const char* table;
    const char* idColumn;  // nothing when the rows are numbered by their ids
    const char* column;
    const char* invalid;
    const char* missing;
};

std::string iconKey(int id, const IconColumn& told) {
    if (id <= 0) {
        echoError("{}: {}", told.invalid, id);
        return {};
    }
    const Table& all = DB::getTable(told.table);
    const Value& row = told.idColumn ? all.find(told.idColumn, id) : all[id];
    if (row.isNothing()) return {};
    std::string key = ResM::getPname(row[told.column]);
    if (key.empty()) echoError("{}: {}", told.missing, id);
    return key;
}

std::string scenePath(std::string_view kind, std::string_view key, std::string_view scene) {
    if (scene.empty()) scene = SceneM::getCurSceneName();
    const Value& path = table()[scene][kind][key];
    if (!path.isText()) echoInfo("场景 {} 不存在 {}", scene, key);
    return path.text();
}

/// Gives the path of a key among the shared things, or among those of any group.
Value pathAnywhere(std::string_view kind, std::string_view key) {
    if (const Value& path = table()[kind][key]; path.isText()) return path;
    for (auto& [group, kinds] : table().entries())
        if (const Value& path = kinds[kind][key]; path.isText()) return path;
    return {};
}

void putInGroup(std::string_view group, std::string_view kind, std::string_view key, const Value& path) {
    Value kinds = table()[group];
    Value entries = kinds[kind];
    entries.set(key, path);
    kinds.set(kind, entries);
    state.table.set(group, kinds);
}

}  // namespace

void res::load() {
    state.table = files::readObject(kTable).value_or(Value::object({}));
    state.added.clear();
}

std::string res::texture(std::string_view key) {
    return pathIn(table(), "", "textures", key);
}
std::string res::sound(std::string_view key) {
    return pathIn(table(), "", "sounds", key);
}
std::string res::animation(std::string_view key) {
    return pathIn(table(), "", "animations", key);
}
std::string res::effect(std::string_view key) {
    return pathIn(table(), "", "effects", key);
}
std::string res::font(std::string_view key) {
    return pathIn(table(), "", "fonts", key);
}

std::string res::of(std::string_view group, std::string_view kind, std::string_view key) {
    return pathIn(table()[group], group, kind, key);
}

std::string res::picture(std::string_view key) {
    std::string path = table()["textures"][key].text();
    if (path.empty()) path = table()["common"]["textures"][key].text();
    for (auto& [name, kinds] : table().entries())
        if (path.empty()) path = kinds["textures"][key].text();
    if (path.empty()) echoError("no picture {}", key);
    return path.ends_with("_cn.png") ? getLanguagePath(path) : path;
}

bool res::has(std::string_view kind, std::string_view key) {
    return table()[kind].has(key);
}
const Value& res::group(std::string_view name) {
    return table()[name];
}

void res::addToGroup(std::string_view group, std::string_view kind, std::string_view key) {
    const Value path = pathAnywhere(kind, key);
    if (!path.isText() || table()[group][kind].has(key)) return;
    putInGroup(group, kind, key, path);
    state.added.push_back({std::string(group), std::string(kind), std::string(key)});
}

void res::forgetAdded(std::string_view group) {
    std::erase_if(state.added, [&](const State::Added& one) {
        if (one.group != group) return false;
        putInGroup(group, one.kind, one.key, {});
        return true;
    });
}

void res::addPathToGroup(std::string_view group, std::string_view kind, std::string_view path) {
    for (auto& [key, known] : table()[group][kind].entries())
        if (known.text() == path) return;
    putInGroup(group, kind, "__temp_key_" + std::to_string(getNextID()), path);
}

void ResM::init() {
    state.seen.clear();
}

const Value& ResM::getDB(const Value& textureId) {
    const Value& row = DB::getTable("textureidprop")[textureId.integer()];
    if (row.isNothing()) echoError("找不到纹理贴图：{}", textureId.text());
    return row;
}

std::string ResM::getPname(const Value& textureId) {
    return getDB(textureId)["Pname"].text();
}

std::string ResM::getTexturePath(std::string_view key) {
    const Value& path = table()["textures"][key];
    if (!path.isText()) return {};
    // The picture is loaded now, so that it is there when it is shown.
    if (state.seen.insert(std::string(key)).second) pictures::get(path.text());
    return path.text();
}

std::string ResM::getFramePath(std::string_view key) {
    return key.empty() ? "" : getTexturePath(key);
}
std::string ResM::getHeadIconPath(std::string_view heroName) {
    return table()["textures"][heroName].text();
}
std::string ResM::getHeroImgPath(std::string_view key) {
    return table()["textures"][key].text();
}
std::string ResM::getSoundPath(std::string_view key) {
    return table()["sounds"][key].text();
}

std::string ResM::getAtlasPath(std::string_view key) {
    std::string path = table()["atlas"][key].text();
    if (!path.empty()) pictures::loadSheet(path);
    return path;
}

std::string ResM::getAnimationPath(std::string_view key) {
    if (res::has("animations", key)) skeletons::load(res::animation(key));
    return std::string(key);
}

std::string ResM::getSceneTexturePath(std::string_view key, std::string_view scene) {
    return scenePath("textures", key, scene);
}
std::string ResM::getSceneAtlasPath(std::string_view key, std::string_view scene) {
    return scenePath("atlas", key, scene);
}
std::string ResM::getSceneSoundPath(std::string_view key, std::string_view scene) {
    return scenePath("sounds", key, scene);
}
std::string ResM::getSceneAnimPath(std::string_view key, std::string_view scene) {
    return scenePath("animations", key, scene).empty() ? "" : std::string(key);
}

std::string ResM::goodsID2Name(int goodsId) {
    return iconKey(goodsId, {"goodsprop", nullptr, "Icon", "无效商品ID", "无法找到对应的商品资源"});
}
std::string ResM::equipID2Name(int equipId) {
    return iconKey(equipId, {"equipprop", nullptr, "Icon1", "无效装备ID", "无法找到对应的装备资源"});
}
std::string ResM::skillID2Name(int skillId) {
    return iconKey(skillId, {"skillprop", nullptr, "Icon", "无效技能ID", "无法找到对应的技能图标资源"});
}
std::string ResM::runeID2Name(int runeId) {
    return iconKey(runeId, {"runeprop", "ID", "Icon", "无效符文ID", "无法找到对应的技能图标资源"});
}

std::string ResM::attribID2Name(int attributeId) {
    return iconKey(attributeId, {"attrprop", nullptr, "Effect", "无效商品ID", "无法找到对应的商品资源"});
}

std::string ResM::heroID2Name(int heroId) {
    std::string name = heroId > 0 ? DB::getTable("heroprop")[heroId]["Name_EN"].text() : "";
    if (name.empty()) echoError("{}: {}", heroId > 0 ? "无法找到对应的角色资源" : "无效动画ID", heroId);
    return name;
}

std::string ResM::getGoodIconPath(int goodsId) {
    return getFramePath(goodsID2Name(goodsId));
}
std::string ResM::getEquipIconPath(int equipId) {
    return getFramePath(equipID2Name(equipId));
}
std::string ResM::getSkillIconPath(int skillId) {
    return getFramePath(skillID2Name(skillId));
}
std::string ResM::getRuneIconPath(int runeId) {
    return getFramePath(runeID2Name(runeId));
}

std::string ResM::getGoodIconPath2(int itemId) {
    const Value& goods = DB::getTable("goodsprop")[itemId];
    const Value& icon = goods.isNothing() ? DB::getTable("equipprop")[itemId]["Icon2"] : goods["Icon2"];
    return icon.isNothing() ? "" : table()["textures"][getPname(icon)].text();
}

std::string ResM::getAttrIconPath(int attributeId) {
    constexpr const char* kKeys[] = {"bf_hp",    "bf_attack", "bf_hit",      "bf_dodge",    "bf_crit", "bf_decrit",
                                     "bf_block", "bf_break",  "bf_pdefense", "bf_mdefense", "bf_speed"};
    return attributeId >= 11 && attributeId <= 21 ? table()["textures"][kKeys[attributeId - 11]].text() : "";
}

std::string ResM::getFrameByColor(const Value& grade, bool chip) {
    return table()["textures"][(chip ? "icon_chip_" : "icon_frame_") + grade.text()].text();
}

std::string ResM::getImgByNum(int digit) {
    return res::group("common")["textures"]["comm_" + std::to_string(digit)].text();
}
