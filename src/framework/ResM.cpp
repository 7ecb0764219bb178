#include "framework/ResM.h"

#include "base/Files.h"
#include "base/Log.h"
#include "db/DB.h"
#include "engine/Textures.h"

#include <map>
#include <set>

namespace {

constexpr const char* kTable = "res/asset/res.json";

struct State {
    Value table;
    std::set<std::string, std::less<>> seen;  // shared pictures that this scene asked for
    std::map<std::string, void (*)(), std::less<>> sceneResources;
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

/// The picture's key by a cell that holds its texture id.
std::string iconKey(const char* tableName, int id, std::string_view column, std::string_view missing) {
    if (id <= 0) {
        echoInfo("no id of {}: {}", tableName, id);
        return {};
    }
    const Value& row = DB::getTable(tableName)[id];
    if (row.isNothing()) return {};
    std::string key = ResM::getPname(row[column]);
    if (key.empty()) echoInfo("{}: {}", missing, id);
    return key;
}

std::string iconPath(const std::string& key) {
    return key.empty() ? "" : ResM::getTexturePath(key);
}

}  // namespace

void res::load() {
    auto text = files::read(kTable);
    auto read = text ? Value::parse(*text) : std::nullopt;
    if (!read) echoError("the resource table is {}: {}", text ? "broken" : "missing", kTable);
    state.table = read ? *read : Value::object({});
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

bool res::has(std::string_view kind, std::string_view key) {
    return table()[kind].has(key);
}
const Value& res::group(std::string_view name) {
    return table()[name];
}

void res::addToGroup(std::string_view group, std::string_view kind, std::string_view key) {
    const Value path = table()[kind][key];
    if (!path.isText()) return;
    Value kinds = state.table[group];
    Value entries = kinds[kind];
    entries.set(key, path);
    kinds.set(kind, entries);
    state.table.set(group, kinds);
}

void ResM::init() {
    state.seen.clear();
}

const Value& ResM::getDB(const Value& textureId) {
    const Value& row = DB::getTable("textureidprop")[textureId.integer()];
    if (row.isNothing()) echoInfo("找不到纹理贴图：{}", textureId.text());
    return row;
}

std::string ResM::getPname(const Value& textureId) {
    return getDB(textureId)["Pname"].text();
}

std::string ResM::getTexturePath(std::string_view key) {
    const Value& path = table()["textures"][key];
    if (!path.isText()) return {};
    // Loaded at the scene's first request, so that it is there when it is shown.
    if (state.seen.insert(std::string(key)).second) pictures::get(path.text());
    return path.text();
}

std::string ResM::getFramePath(std::string_view key) {
    return key.empty() ? "" : getTexturePath(key);
}
std::string ResM::getHeadIconPath(std::string_view heroName) {
    return table()["textures"][heroName].text();
}
std::string ResM::getHeroImgPath(std::string_view heroName) {
    return table()["textures"][heroName].text();
}
std::string ResM::getSoundPath(std::string_view key) {
    return table()["sounds"][key].text();
}

std::string ResM::getGoodIconPath(int goodsId) {
    return iconPath(iconKey("goodsprop", goodsId, "Icon", "无法找到对应的商品资源"));
}
std::string ResM::getEquipIconPath(int equipId) {
    return iconPath(iconKey("equipprop", equipId, "Icon1", "无法找到对应的装备资源"));
}
std::string ResM::getSkillIconPath(int skillId) {
    return iconPath(iconKey("skillprop", skillId, "Icon", "无法找到对应的技能图标资源"));
}
std::string ResM::getRuneIconPath(int runeId) {
    const Value& rune = DB::getTable("runeprop").find("RuneID", runeId);
    return rune.isNothing() ? "" : iconPath(getPname(rune["Icon"]));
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

void ResM::setSceneResources(std::string_view scene, void (*add)()) {
    state.sceneResources[std::string(scene)] = add;
}

void ResM::addSceneResources(std::string_view scene) {
    if (auto found = state.sceneResources.find(scene); found != state.sceneResources.end()) found->second();
}
