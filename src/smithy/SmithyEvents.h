#pragma once

#include "base/Value.h"

struct HeroEquip;
struct SmithyHero;

// What the parts of the smithy tell each other. The records are those of the screen's DMSmithy.

/// A hero was chosen, or one of his pieces has changed: his gear is shown anew. With the id of a piece that he wears,
/// that piece is chosen.
struct UpDateBag {
    SmithyHero* hero = nullptr;
    int equipID = 0;
};
/// What the player holds has changed, or the tab: the marks on heroes are set anew, or those on the chosen hero's gear.
struct UpDateHeroList {};
struct UpDateBagForPage {};

/// A piece was chosen, or nothing.
struct OnUpdateIntensifyPanel {
    SmithyHero* hero = nullptr;
    HeroEquip* equip = nullptr;
};
struct OnUpdateInlayPanel {
    HeroEquip* equip = nullptr;
};

/// Opens the window in which the player chooses a gem for an empty hole, or one to take out.
struct UpDateChooseGemShow {
    HeroEquip* equip = nullptr;
    int idx = 0;
};
struct UpDateRemoveGemShow {
    HeroEquip* equip = nullptr;
    int idx = 0;
};
/// Fuses gems, after a question when it may fail. A target of 0 stands for any gem, out of gem powder.
struct UpDateProbabilityShow {
    int nProbability = 0;
    int DestID = 0;
    Value FmtIdxInfo{};
};
/// Closes the open window.
struct OnPopWinGoBackTouch {};
