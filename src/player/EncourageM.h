#pragma once

#include "base/Value.h"

/// Applies what the server grants: the list `EncInfo` that replies carry.
namespace EncourageM {

/// What an entry of the list grants. It may be of other kinds, too, which change nothing in the player's record.
enum Kind {
    ERK_Coin = 1,
    ERK_Gold,
    ERK_PhyStrength,
    ERK_Item,
    ERK_YGod,
    ERK_SkillP,
    ERK_BoneP,
    ERK_Exp  // of the hero whose id is given, else of the team
};

void init();

/// Takes the list `EncInfo` of a reply, writes the new totals into the player's record, and tells the screens. Without
/// a list nothing changes.
void createEncourage(const Value& encInfo);
/// The last list, as it came.
const Value& getEncourageInfo();

}  // namespace EncourageM
