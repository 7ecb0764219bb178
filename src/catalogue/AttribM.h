#pragma once

#include "base/Value.h"

#include <map>
#include <string>

/// The attributes of fighters, gear and buffs. Messages and tables spell them differently; their ids are the same
/// everywhere.
namespace AttribM {

enum Attrib { HP = 11, Attack, Hit, Dodge, Crit, DeCrit, Block, Break, Pdefense, Mdefense, Speed };
/// Amounts by attribute id.
using Amounts = std::map<int, int>;

const Value& getDB(int attributeId);
/// The attribute's name in the player's language; empty for an id that no attribute has.
std::string getAttribDispName(int attributeId);
/// The attribute's name in messages and in names of pictures and movements: "Pdefense".
std::string getAttribEnNameByID(int attributeId);

}  // namespace AttribM
