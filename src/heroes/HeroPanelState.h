#pragma once

#include "base/Value.h"

/// What the hero screen looked like when the player left it, so that it can look like that again.
struct HeroPanelState {
    int nSelectHeroType = 1;   // the career tab, see HeroList
    int nSelectHeroID = 0;     // whose page is open; 0 while the list shows
    int nSelectEquipSlot = 0;  // whose information is open, 1 to 6; 0 for none
    bool bSkill = false;       // his page shows the skills
    bool isJumpFirst = false;  // bonds have just become a feature of the game, so their button lights up once

    static HeroPanelState read(const Value& state) {
        return {.nSelectHeroType = state["nSelectHeroType"].integer(1),
                .nSelectHeroID = state["nSelectHeroID"].integer(),
                .nSelectEquipSlot = state["nSelectEquipSlot"].integer(),
                .bSkill = state["bSkill"].truth(),
                .isJumpFirst = state["isJumpFirst"].truth()};
    }
    Value toValue() const {
        return {{"nSelectHeroType", nSelectHeroType},
                {"nSelectHeroID", nSelectHeroID},
                {"nSelectEquipSlot", nSelectEquipSlot},
                {"bSkill", bSkill},
                {"isJumpFirst", isJumpFirst}};
    }
};
