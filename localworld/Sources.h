#pragma once

#include "localworld/Player.h"

namespace localworld {

enum class Wanted { Item, Souls };

/// The strongholds that drop an item, or the souls of a hero: the list `EquipInstanceLst` or `InstanceLst` of replies.
Value strongholdsWith(const Player& player, int id, Wanted wanted);

}  // namespace localworld
