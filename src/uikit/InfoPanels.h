#pragma once

#include "catalogue/ItemM.h"
#include "catalogue/Records.h"
#include "engine/RichText.h"
#include "framework/Behavior.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

/// The player chose a stronghold where a thing can be found. An open screen that can leave for the campaign goes there.
struct OnJumpToInstance {
    int nType = 0;                      // the stronghold's `Idx`
    std::string tbFormType = "normal";  // "repeat" marks the stronghold again after the fight
};
/// A piece of equipment was composed. Its open panel celebrates that, closes, and calls the function.
struct OnComposeEquipResult {
    std::function<void()> cfunc = {};
};

/// The windows that tell all about one thing or hero, and where to find it. Only one of a kind is open at a time.
/// Their answers do nothing when who asked is gone.
namespace UICommModule {

/// What a hero's wear slot holds, or could hold.
enum EquipSlotState { Worn = 1, InBag, LevelTooLow, CanCompose, Missing };
struct EquipInfo {
    HeroEquip piece;
    EquipSlotState state = Worn;
    int owned = 0;  // pieces of its kind in the bag
    int chips = 0;  // its fragments in the bag
};
/// What the player did: the deed that the panel offers for the state (strengthen, wear or draw), or he composed the
/// piece. The panel of LevelTooLow stays open, and that of CanCompose until OnComposeEquipResult.
enum class EquipAnswer { Closed, Act, Compose };
void createOwnEquipInfoPanel(Owner& asks, const EquipInfo& equipment, std::function<void(EquipAnswer)> answer);

/// Tells what goods are. Without `sources` it doesn't say where to find them.
void createItemInfoPanel(int goodsId, int owned, bool sources = true);

/// Asks whether to sell goods.
void createItemSellPanel(Owner& asks, int goodsId, std::function<void()> sell);
/// Shows a box, and on a tap what it can hold.
void createBoxInfoPanel(int boxId);

/// Tells who a hero is whom the player doesn't own yet, and where his souls are found. `draw` leads to the draws.
void createHeroInfoPanel(Owner& asks, const HeroRecord& hero, const std::vector<ItemM::ItemSource>& sources,
                         std::function<void()> draw);
/// Tells where to find the souls that a hero lacks for his next star.
void createHeroUpStarInfoPanel(Owner& asks, const HeroRecord& hero, std::function<void()> draw);

/// Tells what a hero or souls that the player gained have become: an entry of `HeroPopInfo`. `closed` is called once.
void createHeroPopPanel(Owner& asks, const Value& gained, std::function<void()> closed);

/// Draws the five attributes that grow as a pentagon, with their names.
std::unique_ptr<Node> createHeroAttrImg(const HeroRecord& hero);

/// Fills a row, the layout template "place", with a place where a thing is found. A tap calls the function with the
/// stronghold's `Idx` if the player can go there.
void showSource(Behavior& screen, Node& row, const ItemM::ItemSource& source, std::function<void(int idx)> go);

/// Names a stronghold by chapter, kind and name: "Chapter 3 [Elite] Owl Bridge".
std::unique_ptr<RichText> strongholdLine(int idx);

}  // namespace UICommModule
