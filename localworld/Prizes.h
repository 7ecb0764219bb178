#pragma once

#include "localworld/Rewards.h"

namespace localworld {

/// What a letter or a row of any table promises, whichever names it has for that: `EncResID1` and on, `EncResID`,
/// `EncType`, `EncCoin`.
Rewards prizesIn(const Value& row);
/// What a won fight brings this time, by the chances of its row: `EncourageCoin`, `EncourageItem1` and on. With a luck
/// of 125 percent each chance is a quarter better.
Rewards dropsOf(const Value& row, int luck = 100);
/// What lies in a box this time, by its goods id.
Rewards openBox(int box);

}  // namespace localworld
