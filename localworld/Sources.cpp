// Where a thing or a hero's souls can be found.
#include "localworld/Sources.h"

#include "db/DB.h"
#include "localworld/Handlers.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kNormal = 1, kElite = 2;  // types of strongholds

bool drops(const Value& stronghold, int id, Wanted wanted) {
    if (wanted == Wanted::Souls) return stronghold["HeroSoulID"].integer() == id;
    for (int slot = 1; stronghold.has(fmt::format("EncourageItem{}", slot)); ++slot)
        if (stronghold[fmt::format("EncourageItem{}", slot)].integer() == id) return true;
    return false;
}

/// Whether the player has won that stronghold, or may try it.
int stateOf(const Player& player, const Value& stronghold) {
    const int type = stronghold["InstanceType"].integer(), idx = stronghold["Idx"].integer();
    const int reached = type == kNormal ? player["NIID"].integer(1) : type == kElite ? player["EIID"].integer() : 0;
    return idx < reached    ? G_DEF::INSTANCE_OPSTATE_PASS
           : idx == reached ? G_DEF::INSTANCE_OPSTATE_OPEN
                            : G_DEF::INSTANCE_OPSTATE_LOCK;
}

}  // namespace

Value strongholdsWith(const Player& player, int id, Wanted wanted) {
    Value found = Value::list();
    for (const Value& stronghold : DB::getTable("instanceprop")) {
        if (found.size() >= G_DEF::MAX_EQUIP_INSTANCE_ITEM_NUM) break;
        if (!drops(stronghold, id, wanted)) continue;
        const Value& type = DB::getTable("instancebaseprop").find("ID", stronghold["InstanceType"].integer());
        found.push({{"InstanceID", stronghold["Idx"]},
                    {"OpenFlag", stateOf(player, stronghold)},
                    {"CanChalNum", type["ChalNum"]}});
    }
    return found;
}

ANSWER(msgid_P_EQUIP_INSTANCE_REQ) {
    const Value found = strongholdsWith(player, request["EquipID"].integer(), Wanted{request["GoodType"].integer()});
    return {{"InstanceNum", found.size()}, {"EquipInstanceLst", found}};
}

}  // namespace localworld
