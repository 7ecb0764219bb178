#pragma once

#include "localworld/Rewards.h"

namespace localworld {

/// What a row of any table promises, however its columns name it: `EncResID1` and on, `EncResID`, `EncType`, `EncCoin`.
Rewards prizesIn(const Value& row);
/// What a won fight brings this time, by the chances of its row: `EncourageCoin`, `EncourageItem1` and on.
Rewards dropsOf(const Value& row);
/// What lies in a box this time, by its goods id.
Rewards openBox(int box);

}  // namespace localworld
