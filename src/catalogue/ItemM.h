#pragma once

#include "base/Owner.h"
#include "base/Value.h"
#include "engine/Geometry.h"

#include <functional>
#include <string>
#include <vector>

/// What the tables say of things. Equipment has ids below 20000, goods have those from there on. Ids of heroes are
/// small as well, so an id that may be a hero's belongs to goods first, then to equipment, then to a hero.
namespace ItemM {

/// True for goods, false for equipment.
bool isItem(int id);
/// The row of goods.
const Value& getDB(int goodsId);
/// The row of goods or equipment.
const Value& getDBByID(int id);
/// The row of goods, equipment or a hero.
const Value& getDataItem(int id);
enum Type { Nothing, Thing, Hero };
Type getTypeById(int id);

/// The name in the player's language, which needn't be Chinese. It also knows heroes and their souls.
std::string getChinaName(int id, bool souls = false);
std::string getChinaDesc(int id, bool souls = false);
/// The coins for which one can be sold; 0 when nobody buys it.
int getMoneyById(int id);
/// The level that it takes to use or wear the thing.
int getUseLvById(int id);

// Looks

std::string getIconPath(int id);
/// The texture id of the frame that tells the quality.
const Value& getIcon2(int id);
/// The colour in which the name of the thing is written.
Color getColorById(int id);
/// Whether the thing is of the green grade.
bool getQuat(int id);

// Boxes and gems

inline constexpr int kGemPowder = 20008;  // is fused into gems of the first level
bool getIsBox(int id);
/// Whether the bag only offers to use the thing: boxes, and what has no price.
bool getIsUse(int id);
/// What a box holds: rows with `EncResID`, `Num` and `SubGoodsID`. None when it is no box.
const std::vector<Value>& getBoxByIndex(int boxId);

/// The gems that raise an attribute, the lowest level first.
const std::vector<Value>& getGemListByType(int attributeId);
/// Coins for one fusion into that gem; for gem powder, into a gem of the first level.
int getGemComposeCost(int gemId);
struct InlayCost {
    int assemble = 0, disassemble = 0;
};
/// The coins for putting a gem into a piece, and for taking it out.
InlayCost getGemInlayCost(int gemId);

// Where a thing is found

/// A stronghold that drops it, or, when `db` is nothing, a place told in words.
struct ItemSource {
    Value db{};       // the stronghold's row
    int nFlag = 0;    // G_DEF::INSTANCE_OPSTATE_LOCK, ..._OPEN or ..._PASS
    int nCurNum = 0;  // attempts left today
    int nToaNum = 0;  // attempts a day
    std::string path{};
};
/// The row of a place told in words, which the column `ProduceFlag` names: getDispText(row, "Path").
const Value& getProduceDB(int source);
enum Wanted { Item, HeroSoul };
/// Asks the game server. Who asked last is answered, once, unless he is gone by then.
void getItemOutputSource(Owner& asks, int id, Wanted wanted, std::function<void(const std::vector<ItemSource>&)> found);
/// Reads where a hero's souls are found from his entry of the list `HeroSoulLst`.
std::vector<ItemSource> getSoulSources(int heroId, const Value& entry);

}  // namespace ItemM

/// Kinds of goods: the column `MainKindID`.
namespace GoodsKindM {

enum Kind {
    Chest = 4,
    MysteryGift,
    SpecialChest,
    CommonChest,
    ExpPotion = 10,
    GemChip,
    Gem,
    SpecialChestII,
    StrengthenMaterial,
    AdvanceMaterial,
    EquipChip
};
std::string getKindNameByID(int kind);

}  // namespace GoodsKindM
