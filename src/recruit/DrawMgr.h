#pragma once

#include "base/Countdown.h"
#include "base/Value.h"

/// Posted when the four buttons of the draw screen are to be switched on or off. Once they are on, no draw is under way
/// any more.
struct OpenBtnTouch {
    bool open = false;
};
/// The chest for diamonds has kept its promise for the first draw, and makes another one from now on.
struct CheckFirstDraw {};

/// The player draws heroes and things out of two chests. The server decides what he gets; this keeps what it says.
namespace DrawMgr {

void init();
void cleanup();

enum DrawType { None, CoinSingle, DiamondSingle, CoinTen, DiamondTen };
/// The draw that is under way, or was last.
DrawType getType();
void setType(DrawType type);

/// The free draws of a chest: `getCoinInfo` tells of that for coins, `getGoldInfo` of that for diamonds.
struct PackageFreeState {
    Countdown GFreeTime{};  // until the next one
    int FreeNum = 0;        // used today
    bool FreeOver = false;  // today's are used up

    bool isFree() const { return !FreeOver && !GFreeTime.running(); }
};
const PackageFreeState& getCoinInfo();
const PackageFreeState& getGoldInfo();

/// What the chest for diamonds promises: `kPromisesTen` a hero among ten, any other number a hero for the first draw.
int getOneGold();
constexpr int kPromisesTen = 2;

/// True while a guide leads the player, who isn't asked then to draw again.
bool getGuid();
void setGuid(bool guided);

/// The row with a chest's prices: 0 for coins, 1 for diamonds.
const Value& getDataById(int buyType);

}  // namespace DrawMgr
