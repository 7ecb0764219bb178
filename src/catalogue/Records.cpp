#include "catalogue/Records.h"

#include "base/Log.h"
#include "catalogue/AttribM.h"
#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "catalogue/SkillM.h"

namespace {

/// Lists name a hero's id in different ways.
int heroIdIn(const Value& block) {
    for (const char* name : {"KindID", "ID", "HeroID", "id"})
        if (block.has(name)) return block[name].integer();
    return 0;
}

}  // namespace

AttrBlock AttrBlock::read(const Value& block) {
    // As messages spell them, in the order of their ids.
    constexpr const char* kNames[] = {"HP",    "Attack", "Hit",      "Dodge",    "Crit", "DeCrit",
                                      "Block", "Break",  "Pdefense", "Mdefense", "Speed"};
    constexpr int kHighest = 10'000'000;  // shares of it in percent are still ints
    AttrBlock read;
    for (std::size_t i = 0; i < read.values_.size(); ++i)
        read.values_[i] = block[kNames[i]].within(-kHighest, kHighest);
    return read;
}

int AttrBlock::operator[](int attributeId) const {
    if (attributeId >= AttribM::HP && attributeId <= AttribM::Speed)
        return values_[static_cast<std::size_t>(attributeId - AttribM::HP)];
    echoError("no fighter has an attribute {}", attributeId);
    return 0;
}

HeroEquip HeroEquip::read(const Value& entry) {
    HeroEquip piece{.id = entry["ID"].integer(),
                    .idx = entry["Idx"].integer(),
                    .level = entry["Level"].amount(),
                    .color = entry["Color"].amount()};
    for (std::size_t hole = 0; hole < piece.gems.size(); ++hole) piece.gems[hole] = entry["InlayGen"][hole].integer();
    return piece;
}

SkillRecord SkillRecord::read(const Value& entry) {
    return {.id = entry["ID"].integer(),
            .level = entry["Level"].amount(),
            .isOpen = entry["IsOpen"].truth(),
            .openLv = entry["OpenLv"].integer()};
}

HeroRecord HeroRecord::read(const Value& block) {
    return {.id = heroIdIn(block),
            .level = block["Level"].amount(),
            .exp = block["Exp"].amount(),
            .color = block["Color"].amount(),
            .star = block["Star"].within(0, HeroM::kMostStars),
            .soulNum = block["SoulNum"].amount(),
            .power = block["Power"].amount(),
            .basicAttr = AttrBlock::read(block["BAttr"]),
            .equipsAttr = AttrBlock::read(block["EAttr"]),
            .skillsAttr = AttrBlock::read(block["SAttr"]),
            .fomtIdx = block["FomtIdx"].integer(),
            .equips = readList<HeroEquip>(block, "EquipIf", "EquipNum"),
            .isHistoryShow = block["IsHistoryShow"].truth()};
}

ItemStack ItemStack::read(const Value& entry) {
    // Equipment counts in `PileCount`, goods in `Num`.
    return {.id = entry["ID"].integer(), .num = entry["Num"].amount(entry["PileCount"].amount())};
}

const Value& HeroEquip::db() const {
    return EquipM::getDB(id);
}
const Value& SkillRecord::db() const {
    return SkillM::getDB(id);
}
const Value& HeroRecord::db() const {
    return HeroM::getDB(id);
}
const Value& ItemStack::db() const {
    return ItemM::getDBByID(id);
}
