#pragma once

#include "base/Value.h"

#include <functional>
#include <string>

/// Attempts or stamina were bought. An open stronghold shows anew how often it can be fought.
struct ShContentDate {};

/// Sells the player what he runs short of, right where he misses it.
namespace PopWinM {

void init();
void cleanup();

/// Tells the player why the server refused something. When he lacks coins, diamonds or stamina, it offers them to him,
/// after the words of `leadIn`, which end without a mark.
void JudgeMoney(int errCode, const std::string& leadIn = {});
/// As JudgeMoney, and says first that the money isn't enough for that: `JudgeMoneyFor(errCode, getTips("refresh"))`.
void JudgeMoneyFor(int errCode, const std::string& deed);

/// `BuyGold` sells coins, and `BuyGem` sells diamonds.
enum PopupType { BuyGold = 1, BuyGem, BuyStrength, BuyTimes, BuyRefresh };
struct Offer {
    std::string info = {};  // said before the offer, without a mark at its end
    int ID = 0;             // of the stronghold for which BuyTimes sells attempts
    bool unasked = false;   // the player has run short, and may still tap on, as in the smithy
};
/// Opens the pop-up that sells coins, diamonds, stamina, attempts at a stronghold, or refreshes of the Soul Tree. It
/// takes the place of one that is open.
void open(PopupType type, const Offer& offer = {});

/// Posted when JudgeMoney has told a refusal that has nothing to do with money.
struct RefusalTold {};

/// What the pop-up asks of the rooms above it. `startup/Rooms.cpp` fills it in.
struct RoomsAbove {
    /// The kind of the campaign's strongholds that the player looks at: 1 normal, 2 elite, 3 epic.
    std::function<int()> instanceType = [] { return 1; };
    /// What the Soul Tree sells.
    struct Refreshes {
        int unused = 0;  // refreshes that the player still has; none are sold until they are used up
        int left = 0;    // purchases left today
        int perPurchase = 0;
        std::function<int(int bought)> price = [](int) { return 0; };
    };
    std::function<Refreshes()> refreshes = [] { return Refreshes{}; };
};
RoomsAbove& above();

}  // namespace PopWinM
