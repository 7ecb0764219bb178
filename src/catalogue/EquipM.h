#pragma once

#include "catalogue/AttribM.h"
#include "catalogue/Records.h"

#include <map>
#include <string>
#include <vector>

/// What equipment is and what it is worth. The server has the last word on every number.
namespace EquipM {

const Value& getDB(int equipId);
/// The fragments that equipment is made of: `Chip1ID` and `Chip1Num`. Nothing when it isn't made of any.
const Value& getEquipComposeDB(int equipId);
std::string getDispName(int equipId);
std::string getEquipDesc(int equipId);
/// The slot in which equipment is worn, 1 to 6.
int getEquipDressPos(int equipId);

struct Wearer {
    int heroId = 0, step = 0;
};
/// The heroes who wear the equipment, each with the quality step at which he first does.
const std::vector<Wearer>& getEquipDressHeroList(int equipId);

// Attributes

AttribM::Amounts getEquipBaseAttr(int equipId);
/// What strengthening has added to the piece.
AttribM::Amounts getEquipAddAttr(const HeroEquip& piece);
AttribM::Amounts getEquipGemAttr(const HeroEquip& piece);
/// What the piece gives in all: by itself, by strengthening and by its gems.
AttribM::Amounts getEquipTotalAttr(const HeroEquip& piece);

// Strengthening and gems

/// The coins that the next strengthening costs.
int getEquipStrengthenCoin(const HeroEquip& piece);
/// The goods that the next strengthening takes, and how many of each.
std::map<int, int> getEquipStrengMaterialList(int equipId);
/// How often the equipment can be strengthened.
int getEquipStrengMax(int equipId);
/// The gems that fit a hole, 1 to 4, the lowest level first.
const std::vector<Value>& getEquipInlaySlotInfo(int equipId, int hole);

}  // namespace EquipM
