#pragma once

#include "base/Value.h"

#include <map>
#include <string>

/// Applies what the server grants: the list `EncInfo` that replies carry.
namespace EncourageM {

enum Kind {
    ERK_Coin = 1,
    ERK_Gold,
    ERK_PhyStrength,
    ERK_Item,
    ERK_YGod,
    ERK_SkillP,
    ERK_BoneP,
    ERK_Exp,
    ERK_HeroExp  // never sent: the summary keeps a hero's experience, which comes as ERK_Exp, apart from the team's
};

struct Granted {
    std::string name;
    int Param1 = 0;  // how many
    int Param2 = 0;  // the item or hero
    int CurValue = 0;
};

void init();
void cleanup();

/// Takes the list `EncInfo` of a reply: writes the new totals into the player's record, and remembers the grants.
/// Without a list nothing changes.
void createEncourage(const Value& encInfo);
/// The last list, as it came.
const Value& getEncourageInfo();
/// A summary of that list, which holds the last grant of each kind.
const std::map<Kind, Granted>& getTypeEncourageInfo();
/// Shows one floating tip that names everything in that list. It begins with "You got", or with `proText`.
void showAwardInfo(const std::string& proText = {});

}  // namespace EncourageM
