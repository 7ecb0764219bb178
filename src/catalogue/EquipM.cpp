#include "catalogue/EquipM.h"

#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "catalogue/Rows.h"
#include "framework/functions.h"

namespace {

int wholePart(double value) {
    return static_cast<int>(std::floor(value));
}

Inputs inputs(const HeroEquip& piece) {
    return {{"level", piece.level}, {"curColor", piece.color}};
}

/// Who wears what, worked out from the lists of all heroes.
std::unordered_map<int, std::vector<EquipM::Wearer>> allWearers() {
    std::unordered_map<int, std::vector<EquipM::Wearer>> all;
    for (const int hero : HeroM::heroIDList())
        for (int slot = 1; slot <= 6; ++slot)
            for (int step = 1; const int piece = HeroM::getMatchingHeroEquipID(hero, step, slot); ++step) {
                std::vector<EquipM::Wearer>& wearers = all[piece];
                if (wearers.empty() || wearers.back().heroId != hero) wearers.push_back({hero, step});
            }
    return all;
}

}  // namespace

const Value& EquipM::getDB(int equipId) {
    static const Table& equipment = DB::getTable("equipprop");
    return rowAt(equipment, equipId);
}

const Value& EquipM::getEquipComposeDB(int equipId) {
    static const Table& recipes = DB::getTable("equipcompprop");
    return recipes[equipId];
}

std::string EquipM::getDispName(int equipId) {
    return getDispText(getDB(equipId), "Name");
}
std::string EquipM::getEquipDesc(int equipId) {
    return getDispText(getDB(equipId), "Dsc");
}
int EquipM::getEquipDressPos(int equipId) {
    return getDB(equipId)["PosKindID"].integer();
}

const std::vector<EquipM::Wearer>& EquipM::getEquipDressHeroList(int equipId) {
    static const auto wearers = allWearers();
    static const std::vector<Wearer> kNone;
    const auto found = wearers.find(equipId);
    return found == wearers.end() ? kNone : found->second;
}

AttribM::Amounts EquipM::getEquipBaseAttr(int equipId) {
    const Value& row = getDB(equipId);
    AttribM::Amounts amounts;
    for (const auto& [kind, value] : {std::pair("AttrKind1", "AttrValue1"), std::pair("AttrKind2", "AttrValue2")})
        if (const int attribute = row[kind].integer()) amounts[attribute] = wholePart(row[value].number());
    return amounts;
}

AttribM::Amounts EquipM::getEquipAddAttr(const HeroEquip& piece) {
    const Value& row = piece.db();
    AttribM::Amounts amounts;
    for (const std::string number : {"1", "2"})
        if (const int attribute = row["AttrKind" + number].integer())
            amounts[attribute] = wholePart(row["AttrValue" + number].number() *
                                           DB::result(row, "LvUpAttrValue" + number, inputs(piece)));
    return amounts;
}

AttribM::Amounts EquipM::getEquipGemAttr(const HeroEquip& piece) {
    AttribM::Amounts amounts;
    for (const int gem : piece.gems) {
        const Value& row = ItemM::getDB(gem);
        if (!row.isNothing()) amounts[row["Param1"].integer()] += row["Param2"].integer();
    }
    return amounts;
}

AttribM::Amounts EquipM::getEquipTotalAttr(const HeroEquip& piece) {
    AttribM::Amounts total = getEquipBaseAttr(piece.id);
    for (const AttribM::Amounts& more : {getEquipAddAttr(piece), getEquipGemAttr(piece)})
        for (const auto& [attribute, amount] : more) total[attribute] += amount;
    return total;
}

int EquipM::getEquipStrengthenCoin(const HeroEquip& piece) {
    return wholePart(DB::result(piece.db(), "StrengthenCoin", inputs(piece)));
}

std::map<int, int> EquipM::getEquipStrengMaterialList(int equipId) {
    const Value& row = getDB(equipId);
    std::map<int, int> materials;
    for (const std::string stuff : {"Stuff1", "Stuff2", "Stuff3", "Stuff4"})
        if (const int count = row[stuff + "Num"].integer()) materials[row[stuff + "ID"].integer()] = count;
    materials.erase(0);
    return materials;
}

int EquipM::getEquipStrengMax(int equipId) {
    return getDB(equipId)["StrengthenCeiling"].integer();
}
const std::vector<Value>& EquipM::getEquipInlaySlotInfo(int equipId, int hole) {
    return ItemM::getGemListByType(ListCell(getDB(equipId)["InlayGemCfg"]).atStep(hole).integer());
}
