#pragma once

#include "engine/Node.h"
#include "player/RewardEntry.h"
#include "recruit/DrawMgr.h"

/// What differs between the chest for coins and the chest for gems. Texts are names of widgets on the draw screen.
struct DrawChest {
    int package;  // its number in requests
    int buyType;  // that of its prices
    RewardEntry::Kind money;
    DrawMgr::DrawType single, ten;
    const char *singleShow, *tenShow;  // the presentations of its draws

    const char *picture, *toRight, *toLeft;  // the chest, and the captions that make way for the presentation
    Node& (*open)(Node& layer);              // lets it burst open
    bool alwaysLight;                        // whether fragments and the like have a light, common ones too

    bool endsGuide;  // whether the guides about drawing are over after a draw from it

    const DrawMgr::PackageFreeState& (*free)();
    int (*balance)();

    const Value& prices() const { return DrawMgr::getDataById(buyType); }
    /// What one draw costs now, or ten at once. A free draw costs nothing.
    int priceNow(bool isTen) const {
        return isTen ? prices()["GroupPrice"].integer() : free().isFree() ? 0 : prices()["Price"].integer();
    }
};

extern const DrawChest kCoinChest, kGemChest;
/// The chest of a draw.
const DrawChest& chestOf(DrawMgr::DrawType type);
