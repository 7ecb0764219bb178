#include "catalogue/ItemM.h"

#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/Rows.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr int kFirstGoodsId = 20000;

const Table& goods() {
    static const Table& table = DB::getTable("goodsprop");
    return table;
}

/// The rule by which a gem is fused and put into a piece. That for gem powder has the id 0.
const Value& gemRule(int gemId) {
    static const RowsByColumn rules("gemprop", "ID");
    return rules[gemId == ItemM::kGemPowder ? 0 : gemId];
}

bool isBox(const Value& row) {
    const int kind = row["MainKindID"].integer();
    return (kind >= GoodsKindM::Chest && kind <= GoodsKindM::CommonChest) || kind == GoodsKindM::SpecialChestII;
}

/// The quality grade, 1 white to 5 orange.
int gradeOf(int id) {
    return ItemM::getDBByID(id)["NameColor"].integer();
}

}  // namespace

bool ItemM::isItem(int id) {
    return id >= kFirstGoodsId;
}
const Value& ItemM::getDB(int goodsId) {
    return rowAt(goods(), goodsId);
}
const Value& ItemM::getDBByID(int id) {
    return isItem(id) ? getDB(id) : EquipM::getDB(id);
}

ItemM::Type ItemM::getTypeById(int id) {
    static const Table &equipment = DB::getTable("equipprop"), &heroes = DB::getTable("heroprop");
    if (!goods()[id].isNothing() || !equipment[id].isNothing()) return Thing;
    return heroes[id].isNothing() ? Nothing : Hero;
}

const Value& ItemM::getDataItem(int id) {
    return getTypeById(id) == Hero ? HeroM::getDB(id) : getDBByID(id);
}

std::string ItemM::getChinaName(int id, bool souls) {
    if (getTypeById(id) != Hero) return getDispText(getDBByID(id), "Name");
    return souls ? HeroM::getHeroSoulDB(id).name : HeroM::getDispName(id);
}
std::string ItemM::getChinaDesc(int id, bool souls) {
    if (getTypeById(id) != Hero) return getDispText(getDBByID(id), "Dsc");
    return souls ? HeroM::getHeroSoulDB(id).description : HeroM::getDispDsc(id);
}

int ItemM::getMoneyById(int id) {
    return getDBByID(id)["RecoverPrice"].integer();
}
int ItemM::getUseLvById(int id) {
    return getDBByID(id)[isItem(id) ? "UseLevel" : "DressLevel"].integer();
}

std::string ItemM::getIconPath(int id) {
    return isItem(id) ? ResM::getGoodIconPath(id) : ResM::getEquipIconPath(id);
}
const Value& ItemM::getIcon2(int id) {
    return getDBByID(id)["Icon2"];
}
Color ItemM::getColorById(int id) {
    return ccs::qualityColor(gradeOf(id));
}
bool ItemM::getQuat(int id) {
    return gradeOf(id) == 2;
}

bool ItemM::getIsBox(int id) {
    return isBox(getDBByID(id));
}
bool ItemM::getIsUse(int id) {
    const Value& row = getDBByID(id);
    return isBox(row) || row["RecoverPrice"].integer() == 0;
}

const std::vector<Value>& ItemM::getBoxByIndex(int boxId) {
    static const RowsByColumn contents("boxcompose", "BoxGoodsID");
    return contents.all(boxId);
}

const std::vector<Value>& ItemM::getGemListByType(int attributeId) {
    static const RowsByColumn gems("goodsprop", "Param1",
                                   [](const Value& row) { return row["MainKindID"].integer() == GoodsKindM::Gem; });
    return gems.all(attributeId);
}

int ItemM::getGemComposeCost(int gemId) {
    return gemRule(gemId)["ComposeCoin"].integer();
}
ItemM::InlayCost ItemM::getGemInlayCost(int gemId) {
    const Value& rule = gemRule(gemId);
    return {rule["AssembleCoin"].integer(), rule["DisassembleCoin"].integer()};
}

std::string GoodsKindM::getKindNameByID(int kind) {
    static const RowsByColumn kinds("goodskindprop", "MainKindID");
    return getDispText(kinds[kind], "Name");
}
