#pragma once

#include "db/DayHours.h"

#include <string>
#include <vector>

/// The arena's shop has new goods, or one of them was bought.
struct UpDateArenaGoods {
    int GridID = 0;  // what was bought; 0 when everything may have changed
};

/// The arena's shop, which sells for the honour that fights there bring. Its goods change every evening, or at once for
/// honour. Further purchases and refreshes are ignored until the server has answered the last one.
namespace DMArenaShop {

void init();
void cleanup();

/// Asks for the goods. The event above tells when they are there.
void open();
void refresh();
void buy(int gridId);

struct ArenaShopGoods {
    int GridID = 0;
    int GoodID = 0;
    int GoodNum = 0;  // pieces that are sold together
    int Feats = 0;    // their price in honour
    bool IsBuyOut = false;
    bool isSouls = false;  // the souls of the hero with the id `GoodID`

    bool isEmpty() const { return GoodID == 0 && GoodNum == 0; }
    bool operator==(const ArenaShopGoods&) const = default;
};
const std::vector<ArenaShopGoods>& getDataList();
/// True once the shop has answered. Before that nobody knows what new goods cost.
bool canRefresh();
/// The player's honour. Only this shop tells it.
int getLastFeat();
/// What new goods cost now, in honour.
int getRefreshFeats();
/// Says when the goods change by themselves, in the player's language.
std::string getRefreshTime();
DayHours refreshHours();

}  // namespace DMArenaShop
