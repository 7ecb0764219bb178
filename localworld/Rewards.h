#pragma once

#include "localworld/Player.h"

namespace localworld {

/// What can be given and taken, by the numbers that tables and replies use.
enum class Kind {
    Coin = 1,
    Gold = 2,
    PhyStrength = 3,
    Item = 4,
    YGod = 5,
    SkillP = 6,
    BoneP = 7,
    Exp = 8,  // of the hero whose id is given, else of the team
    Souls = 17,
    Hero = 18,
    BossCoin = 19,
    Feats = 20,   // honour
    RuneExp = 21  // talent points
};

struct Reward {
    Kind kind;
    int amount = 1;
    int id = 0;  // of the item or hero
};
using Rewards = std::vector<Reward>;

/// What a player was given, in the words of replies.
struct Granted {
    Value EncInfo = Value::list();      // everything, with the new totals
    Value HeroPopInfo = Value::list();  // what became of each hero and of souls: a hero who is owned turns into souls

    /// `EncInfo` without heroes and souls, for replies that show them from `HeroPopInfo` only.
    Value things() const;
};

/// Gives it all:
///
///     const Granted granted = grant(player, {{Kind::Coin, 500}, {Kind::Item, 2, 20001}});
///     return {{"EncNum", granted.EncInfo.size()}, {"EncInfo", granted.EncInfo}};
Granted grant(Player& player, const Rewards& rewards);

/// How much of it the player has.
double owned(Player& player, Kind kind, int id = 0);
/// Takes it all, or nothing and gives the error code of what is missing:
///
///     if (const int missing = take(player, {{Kind::Gold, 50}})) return refusal(missing);
int take(Player& player, const Rewards& price);

/// Tells the player his coins, diamonds, experience, power, VIP level, level and stamina, for replies that lack them.
void tellTotals(Player& player);

// What a player has in his bag, as replies tell it.

/// The lists `EqpLst`, `GdsLst` and `ChipLst`, each with its count, set in the reply of the bag and the hero screen.
void addBag(Value& reply, const Player& player);
/// The goods of these kinds, numbers of the column `MainKindID`, as a list of `ID` and `Num`.
Value goodsList(const Player& player, std::initializer_list<int> kinds);

}  // namespace localworld
