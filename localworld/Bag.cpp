// The bag: what lies in it, opening a box, selling.
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"

#include <set>

namespace localworld {

namespace {

const std::set<int> kBoxes{4, 5, 6, 7, 13};  // their numbers in the column `MainKindID`

const Value& rowOf(int item) {
    const Value& goods = DB::getTable("goodsprop")[item];
    return goods.isNothing() ? DB::getTable("equipprop")[item] : goods;
}

bool isBox(int item) {
    return kBoxes.contains(DB::getTable("goodsprop")[item]["MainKindID"].integer());
}

/// The kinds of things among what was granted, as stacks with the player's new totals.
void addStacks(Value& reply, const Player& player, const Value& granted) {
    std::set<int> items;
    for (const Value& entry : granted.items())
        if (Kind(entry["ID"].integer()) == Kind::Item) items.insert(entry["Param2"].integer());
    Value equipment = Value::list(), goods = Value::list();
    for (const int id : items) {
        const int total = countOf(player.bag, id);
        if (DB::getTable("goodsprop")[id].isNothing())
            equipment.push({{"ID", id}, {"PileCount", total}});
        else
            goods.push({{"ID", id}, {"Num", total}});
    }
    reply.set("EqpNum", equipment.size()).set("EqpLst", equipment);
    reply.set("GdsNum", goods.size()).set("GdsLst", goods);
}

/// Whatever the reply to an opened box has no field of its own for: stamina, points and experience.
Value pointsAmong(const Value& granted) {
    static const std::set<Kind> kOwnFields{Kind::Coin, Kind::Gold, Kind::Item, Kind::Souls, Kind::Hero};
    Value points = Value::list();
    for (const Value& entry : granted.items())
        if (!kOwnFields.contains(Kind(entry["ID"].integer()))) points.push(entry);
    return points;
}

}  // namespace

ANSWER(msgid_P_OPENBAG_REQ) {
    Value reply{{"ErrCode", 0}};
    addBag(reply, player);
    return reply;
}

ANSWER(msgid_P_USEGOODS_REQ) {
    const int item = request["ID"].integer(), count = request["Num"].integer();
    if (!isBox(item) || count != 1) return refusal(errcode::param_err);
    if (const int missing = take(player, {{Kind::Item, count, item}})) return refusal(missing);
    const Progress before(player);
    const double coins = player["Coin"].number(), diamonds = player["Gold"].number();
    const Granted granted = grant(player, openBox(item));
    const Value points = pointsAmong(granted.EncInfo);
    Value reply{{"ID", item},
                {"Num", countOf(player.bag, item)},
                {"HeroPopNum", granted.HeroPopInfo.size()},
                {"HeroPopInfo", granted.HeroPopInfo},
                {"EncNum", points.size()},
                {"EncInfo", points},
                {"Coin", player["Coin"].number() - coins},
                {"Gold", player["Gold"].number() - diamonds},
                {"CurCoin", player["Coin"]},
                {"CurGold", player["Gold"]},
                {"PSIf", player.staminaInfo()},
                {"TeamUpInfo", before.teamUpInfo()}};
    addStacks(reply, player, granted.EncInfo);
    return reply;
}

ANSWER(msgid_P_SELLITEM_REQ) {
    const int item = request["ItemID"].integer(), count = request["SellNum"].integer();
    const double price = rowOf(item)["RecoverPrice"].number();
    if (count < 1) return refusal(errcode::param_err);
    if (isBox(item) || price <= 0) return refusal(errcode::goods_cannot_sell);
    if (const int missing = take(player, {{Kind::Item, count, item}})) return refusal(missing);
    player.add("Coin", price * count);
    return {{"ItemID", item}, {"Num", countOf(player.bag, item)}, {"CurCoin", player["Coin"]}};
}

}  // namespace localworld
