#include "bag/BagM.h"

#include "base/Log.h"
#include "catalogue/EquipM.h"
#include "catalogue/ItemM.h"
#include "catalogue/Records.h"
#include "dialogs/UISystemTips.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/EncourageM.h"
#include "uikit/TeamLvM.h"

#include <algorithm>

using BagM::BagEntry;
using BagM::Page;

namespace {

constexpr int kFragmentsFrom = 50000;  // between the id of equipment and that of its fragments

struct State {
    std::vector<BagEntry> items;
    std::vector<RewardEntry> fromBox;
};
State state;
Owner started;

Page pageOf(int id) {
    if (!ItemM::isItem(id)) return BagM::Equipment;
    switch (ItemM::getDB(id)["MainKindID"].integer()) {
        case GoodsKindM::EquipChip:
            return BagM::Fragments;
        case GoodsKindM::GemChip:
        case GoodsKindM::Gem:
        case GoodsKindM::StrengthenMaterial:
        case GoodsKindM::AdvanceMaterial:
            return BagM::Materials;
        default:
            return BagM::Consumables;
    }
}

BagEntry* find(int id) {
    const auto found = std::ranges::find(state.items, id, &BagEntry::id);
    return found == state.items.end() ? nullptr : &*found;
}

/// Equipment first, then goods. What no table knows is left out.
std::vector<ItemStack> stacksIn(const Reply& reply) {
    std::vector<ItemStack> stacks = readList<ItemStack>(reply.data, "EqpLst", "EqpNum");
    for (const ItemStack& goods : readList<ItemStack>(reply.data, "GdsLst", "GdsNum")) stacks.push_back(goods);
    for (ItemStack& stack : stacks) stack.num = std::max(stack.num, 0);
    std::erase_if(stacks, [](const ItemStack& stack) {
        const bool unknown = ItemM::getTypeById(stack.id) != ItemM::Thing;
        if (unknown) echoInfo("the bag holds {} of item {}, which no table has", stack.num, stack.id);
        return unknown;
    });
    return stacks;
}

void add(const ItemStack& stack) {
    state.items.push_back({stack.id, stack.num, pageOf(stack.id)});
}

/// Writes how many are left of a thing that the player sold or used.
void setNum(int id, int num) {
    if (BagEntry* known = find(id)) known->nNum = std::max(num, 0);
}

/// Writes the new total of a thing that the player got. A kind that the bag lacks comes to the end.
void update(const ItemStack& stack) {
    find(stack.id) ? setNum(stack.id, stack.num) : add(stack);
}

void onContents(const Reply& reply) {
    state.items.clear();
    for (const ItemStack& stack : stacksIn(reply)) add(stack);
    NetController::tell(reply);
}

/// The reply holds the new totals of things, so this has to be called before they are written into the bag.
std::vector<RewardEntry> gainedFromBox(const Reply& reply) {
    std::vector<RewardEntry> gained;
    for (const ItemStack& stack : stacksIn(reply))
        gained.push_back({.kind = RewardEntry::Item, .count = stack.num - BagM::getNum(stack.id), .id = stack.id});
    for (const Value& hero : entriesOf(reply.data, "HeroPopInfo", "HeroPopNum")) gained.push_back(heroGained(hero));
    for (const RewardEntry& points : rewardsOf(reply["EncInfo"])) gained.push_back(points);
    if (const int coins = reply["Coin"].integer()) gained.push_back({.kind = RewardEntry::Coins, .count = coins});
    if (const int diamonds = reply["Gold"].integer())
        gained.push_back({.kind = RewardEntry::Diamonds, .count = diamonds});
    return gained;
}

void onBoxOpened(const Reply& reply) {
    state.fromBox = gainedFromBox(reply);
    setNum(reply["ID"].integer(), reply["Num"].integer());
    for (const ItemStack& stack : stacksIn(reply)) update(stack);
    EncourageM::createEncourage(reply["EncInfo"]);
    if (const auto levelUp = TeamLvM::levelUpIn(reply["TeamUpInfo"])) TeamLvM::saveData(*levelUp);
    NetController::tell(reply);
}

void onSold(const Reply& reply) {
    UISystemTips::SystemTips("bagsellscess");
    setNum(reply["ItemID"].integer(), reply["Num"].integer());
    NetController::tell(reply);
}

const NetController::Handlers kHandlers{
    {msgid_P_OPENBAG_ACK, onContents}, {msgid_P_USEGOODS_ACK, onBoxOpened}, {msgid_P_SELLITEM_ACK, onSold}};

}  // namespace

void BagM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void BagM::cleanup() {
    started.endAll();
}

void BagM::requestItems() {
    NetController::sendMsg(msgid_P_OPENBAG_REQ);
}

const std::vector<BagEntry>& BagM::getAllList() {
    return state.items;
}

int BagM::getNum(int id) {
    const BagEntry* item = find(id);
    return item ? item->nNum : 0;
}

int BagM::getChipNumById(int equipId) {
    return EquipM::getEquipComposeDB(equipId)["Chip1Num"].integer();
}

int BagM::getChipEdByid(int equipId) {
    return getNum(equipId + kFragmentsFrom);
}

const std::vector<RewardEntry>& BagM::getBoxParams() {
    return state.fromBox;
}
