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
    ERK_HeroExp  // in the summary only: the experience of a hero, which comes as ERK_Exp
};

struct Granted {
    std::string name;
    int Param1 = 0;  // how many
    int Param2 = 0;  // the item or hero
    int CurValue = 0;
};

void init();
void cleanup();

/// Takes over the new totals and remembers what was granted. A reply without a list changes nothing.
void createEncourage(const Value& encInfo);
/// The last list as it came.
const Value& getEncourageInfo();
/// By kind; of several grants of a kind the last.
const std::map<Kind, Granted>& getTypeEncourageInfo();
/// One floating tip that names them all. It begins with "You got" unless told otherwise.
void showAwardInfo(const std::string& proText = {});

}  // namespace EncourageM
