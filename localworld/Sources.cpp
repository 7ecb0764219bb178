// Where a thing or a hero's souls can be found.
#include "localworld/Sources.h"

#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Strongholds.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

bool drops(const Value& stronghold, int id, Wanted wanted) {
    if (wanted == Wanted::Souls) return stronghold["HeroSoulID"].integer() == id;
    for (int slot = 1; stronghold.has(fmt::format("EncourageItem{}", slot)); ++slot)
        if (stronghold[fmt::format("EncourageItem{}", slot)].integer() == id) return true;
    return false;
}

}  // namespace

Value strongholdsWith(const Player& player, int id, Wanted wanted) {
    Value found = Value::list();
    for (const Value& stronghold : DB::getTable("instanceprop")) {
        if (found.size() >= G_DEF::MAX_EQUIP_INSTANCE_ITEM_NUM) break;
        if (!drops(stronghold, id, wanted)) continue;
        found.push({{"InstanceID", stronghold["Idx"]},
                    {"OpenFlag", stateOf(player, stronghold)},
                    {"CanChalNum", attemptsLeft(player, stronghold)}});
    }
    return found;
}

ANSWER(msgid_P_EQUIP_INSTANCE_REQ) {
    const Value found = strongholdsWith(player, request["EquipID"].integer(), Wanted{request["GoodType"].integer()});
    return {{"InstanceNum", found.size()}, {"EquipInstanceLst", found}};
}

}  // namespace localworld
