// Where a thing or a hero's souls can be found.
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Strongholds.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

enum Wanted { Item, Souls };

bool drops(const Value& stronghold, int id, int wanted) {
    if (wanted == Souls) return stronghold["HeroSoulID"].integer() == id;
    for (int slot = 1; stronghold.has(fmt::format("EncourageItem{}", slot)); ++slot)
        if (stronghold[fmt::format("EncourageItem{}", slot)].integer() == id) return true;
    return false;
}

}  // namespace

ANSWER(msgid_P_EQUIP_INSTANCE_REQ) {
    Value found = Value::list();
    for (const Value& stronghold : DB::getTable("instanceprop")) {
        if (found.size() >= G_DEF::MAX_EQUIP_INSTANCE_ITEM_NUM) break;
        if (!drops(stronghold, request["EquipID"].integer(), request["GoodType"].integer())) continue;
        found.push({{"InstanceID", stronghold["Idx"]},
                    {"OpenFlag", stateOf(player, stronghold)},
                    {"CanChalNum", attemptsLeft(player, stronghold)}});
    }
    return {{"InstanceNum", found.size()}, {"EquipInstanceLst", found}};
}

}  // namespace localworld
