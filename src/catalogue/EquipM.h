#pragma once

#include "catalogue/AttribM.h"
#include "catalogue/Records.h"

#include <map>
#include <string>
#include <vector>

/// What equipment is and what it is worth. The server has the last word on every number.
namespace EquipM {

const Value& getDB(int equipId);
/// The fragments that it is made of: `Chip1ID` and `Chip1Num`. Nothing when it isn't made of any.
const Value& getEquipComposeDB(int equipId);
std::string getDispName(int equipId);
std::string getEquipDesc(int equipId);
/// The slot in which it is worn, 1 to 6.
int getEquipDressPos(int equipId);

struct Wearer {
    int heroId = 0, step = 0;
};
/// The heroes who wear it, each with the quality step at which he first does.
const std::vector<Wearer>& getEquipDressHeroList(int equipId);

// Attributes

AttribM::Amounts getEquipBaseAttr(int equipId);
/// What strengthening has added.
AttribM::Amounts getEquipAddAttr(const HeroEquip& piece);
AttribM::Amounts getEquipGemAttr(const HeroEquip& piece);
/// All of it together, as the player sees it.
AttribM::Amounts getEquipTotalAttr(const HeroEquip& piece);

// Strengthening and gems

/// Coins for the next level.
int getEquipStrengthenCoin(const HeroEquip& piece);
/// Goods for the next level, and how many of each.
std::map<int, int> getEquipStrengMaterialList(int equipId);
/// The highest level.
int getEquipStrengMax(int equipId);
/// The gems that fit a hole, 1 to 4, the lowest level first.
const std::vector<Value>& getEquipInlaySlotInfo(int equipId, int hole);

}  // namespace EquipM
