#pragma once

#include "player/RewardEntry.h"

#include <vector>

/// What lies in the player's bag: goods, and equipment that nobody wears.
namespace BagM {

/// The pages of the bag. Every entry lies on the page `All` and on one of the others.
enum Page { All = 1, Equipment, Fragments, Consumables, Materials };

/// The things of one kind.
struct BagEntry {
    int id = 0;
    int nNum = 0;
    Page nType = Consumables;
};

void init();
void cleanup();

/// Asks the server for the contents, and posts `msgid_P_OPENBAG_ACK` when they have come. A screen that only needs them
/// up to date doesn't have to listen.
void requestItems();

/// All entries, in the server's order. What was sold or used up stays in its place with a count of 0 until the contents
/// are asked for again. What a box has brought stands at the end.
const std::vector<BagEntry>& getAllList();
int getNum(int id);

/// The fragments that make a piece of equipment, and how many of them the player has. Equipment that isn't made of
/// fragments needs 0.
int getChipNumById(int equipId);
int getChipEdByid(int equipId);

/// What the box gave that was opened last. The counts tell what it added, not what the player has now.
const std::vector<RewardEntry>& getBoxParams();

}  // namespace BagM
