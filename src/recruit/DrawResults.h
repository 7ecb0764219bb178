#pragma once

#include "base/Value.h"
#include "player/RewardEntry.h"

#include <optional>
#include <string>
#include <vector>

/// What a draw has brought: things, souls, or a whole hero.
struct DrawnThing {
    RewardEntry params = {};
    int nStar = 0;  // of a whole hero
    int had = 0;    // how many the player owned before
};
/// The result of a single draw.
struct SingleDrawItem : DrawnThing {
    enum Type { Item, NewHero, Souls, HeroInstead, OwnedHero } nType = Item;
};
/// One of ten results.
struct TenDrawItem : DrawnThing {
    enum Type { Normal = 1, Important, WholeHero, OwnedHero } nType = Normal;
    int index = 0;  // its card, from 1
};

/// The last single draw.
namespace DMLottery {

void init(const Value& reply);
/// What the draw has brought, or nothing when the reply held nothing that can be shown.
const std::optional<SingleDrawItem>& getOneReward();
/// True when the result is a whole hero, also one who turns into souls.
bool getIsHero();

}  // namespace DMLottery

/// The last draw of ten.
namespace DMCoinTen {

void init(const Value& reply);
/// The ten results, in the order in which they were drawn.
const std::vector<TenDrawItem>& getAllList();

}  // namespace DMCoinTen

/// Whether goods or equipment are rare.
bool isImportant(int itemId);
/// The picture of the light behind a thing or a hero.
std::string getQualityLight(int id);
