// The smithy: heroes' gear is strengthened and set with gems, and gems are fused into better ones.
#include "base/Chance.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Odds.h"
#include "localworld/Rewards.h"
#include "localworld/Tasks.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kGems = 12, kMaterials = 14;         // kinds of goods
constexpr int kFewestToFuse = 3, kMostToFuse = 5;  // gems of one fusion
constexpr int kFused = 0, kBroken = 1;             // `ComposeCode`
constexpr int kRandomGem = 0;                      // the rule for gem powder

struct Worn {
    Hero* hero = nullptr;
    Piece* piece = nullptr;
    const Value& row() const { return DB::getTable("equipprop")[piece->id]; }
};

/// The piece with that number and who wears it. Both are missing when nobody wears it.
Worn findWorn(Player& player, int number) {
    for (auto& [id, hero] : player.heroes)
        for (auto& [slot, piece] : hero.gear)
            if (piece.number == number) return {&hero, &piece};
    return {};
}

/// What the next level of the piece costs.
Rewards strengtheningPrice(const Worn& worn) {
    const Value& row = worn.row();
    const double coins =
        DB::result(row, "StrengthenCoin", {{"level", worn.piece->level}, {"curColor", row["EquipColor"].number()}});
    Rewards price{{Kind::Coin, static_cast<int>(coins)}};
    for (const std::string stuff : {"Stuff1", "Stuff2", "Stuff3", "Stuff4"})
        if (const int id = row[stuff + "ID"].integer(), count = row[stuff + "Num"].integer(); id != 0 && count != 0)
            price.push_back({Kind::Item, count, id});
    return price;
}

/// The list `LeftIf`: how many the player has left of each thing that he paid with.
Value leftOf(const Player& player, const Rewards& price) {
    std::map<int, int> left;
    for (const Reward& part : price)
        if (part.kind == Kind::Item) left[part.id] = countOf(player.bag, part.id);
    Value told = Value::list();
    for (auto& [id, count] : left) told.push({{"ID", id}, {"Num", count}});
    return told;
}

/// Takes the gem out of a hole. Gives an error code; 0 when it was done.
int removeGem(Player& player, Piece& piece, int hole, int gem) {
    if (piece.gems[hole] != gem) return errcode::gem_hole_used;
    const int coins = DB::getTable("gemprop").find("ID", gem)["DisassembleCoin"].integer();
    if (const int missing = take(player, {{Kind::Coin, coins}})) return missing;
    piece.gems.erase(hole);
    grant(player, {{Kind::Item, 1, gem}});
    return 0;
}

/// Sets a gem into an empty hole. Gives an error code; 0 when it was done.
int setGem(Player& player, Piece& piece, int hole, int gem, int attribute) {
    const Value& row = DB::getTable("goodsprop")[gem];
    if (row["MainKindID"].integer() != kGems) return errcode::gem_not_exist;
    if (row["Param1"].integer() != attribute) return errcode::gem_type_err;
    const int coins = DB::getTable("gemprop").find("ID", gem)["AssembleCoin"].integer();
    if (const int missing = take(player, {{Kind::Coin, coins}, {Kind::Item, 1, gem}})) return missing;
    piece.gems[hole] = gem;
    return 0;
}

/// Any gem of the first level.
int drawGem() {
    std::vector<int> gems;
    for (const Value& row : DB::getTable("gemprop"))
        if (row["ID"].integer() != kRandomGem && row["Level"].integer() == 1) gems.push_back(row["ID"].integer());
    return gems.at(static_cast<std::size_t>(chance::between(0, static_cast<int>(gems.size()) - 1)));
}

}  // namespace

ANSWER(msgid_P_OPEN_SMITHY_REQ) {
    const Value heroes = heroList(player), materials = goodsList(player, {kMaterials}),
                gems = goodsList(player, {kGems});
    return {{"HeroNum", heroes.size()}, {"HeroLst", heroes},     {"GdsNum", materials.size()},
            {"GdsLst", materials},      {"GemNum", gems.size()}, {"GemLst", gems}};
}

ANSWER(msgid_P_INTENSIFY_REQ) {
    const Worn worn = findWorn(player, request["Idx"].integer());
    if (!worn.piece) return refusal(errcode::equip_not_exist);
    if (worn.piece->level >= worn.row()["StrengthenCeiling"].integer()) return refusal(errcode::equip_level_full);
    const Rewards price = strengtheningPrice(worn);
    if (const int missing = take(player, price)) return refusal(missing);
    worn.piece->level += 1;
    did(player, G_DEF::ETT_Strengthen);
    return {{"CurLevel", worn.piece->level},
            {"LeftIf", leftOf(player, price)},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]},
            {"CurPower", powerOf(player)}};
}

// One request sets gems and takes them out: a full hole is emptied.
ANSWER(msgid_P_INLAY_REQ) {
    const Worn worn = findWorn(player, request["Idx"].integer());
    if (!worn.piece) return refusal(errcode::equip_not_exist);
    const int hole = request["HoleId"].integer(), gem = request["GoodsID"].integer();
    const int attribute = ListCell(worn.row()["InlayGemCfg"]).atStep(hole).integer();
    if (hole > G_DEF::MAX_INLAY_NUM || attribute == 0) return refusal(errcode::gem_hole_not_open);
    const bool full = countOf(worn.piece->gems, hole) != 0;
    if (const int fault =
            full ? removeGem(player, *worn.piece, hole, gem) : setGem(player, *worn.piece, hole, gem, attribute))
        return refusal(fault);
    if (!full) did(player, G_DEF::ETT_Inlay);
    return {{"LeftIf", {{"ID", gem}, {"Num", countOf(player.bag, gem)}}},
            {"HeroIf", heroRecord(player, *worn.hero)},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]},
            {"CurPower", powerOf(player)}};
}

ANSWER(msgid_P_RECAST_REQ) {
    const bool random = request["FlyFlag"].integer() == 1;
    const int wanted = random ? kRandomGem : request["DestID"].integer();
    const Value& rule = DB::getTable("gemprop").find("ID", wanted);
    if (rule.isNothing() || random != (wanted == kRandomGem)) return refusal(errcode::gem_not_exist);
    const Value::List filled = request["FmtIdxInfo"].items();
    const int count = static_cast<int>(filled.size());
    if (count < kFewestToFuse || count > kMostToFuse) return refusal(errcode::stuff_not_enough);

    Rewards price{{Kind::Coin, rule["ComposeCoin"].integer()}, {Kind::Gold, rule["ComposeGold"].integer()}};
    for (int place = 1; place <= count; ++place) {
        const std::string stuff = fmt::format("ComposeStuff{}", place);
        const int id = rule[stuff + "ID"].integer();
        if (filled[static_cast<std::size_t>(place - 1)]["ID"].integer() != id) return refusal(errcode::gem_type_err);
        price.push_back({Kind::Item, rule[stuff + "Num"].integer(), id});
    }
    if (const int missing = take(player, price)) return refusal(missing);

    Value reply{{"LeftIf", leftOf(player, price)}};
    if (happens(rule[fmt::format("ComposeRate{}", count - kFewestToFuse + 1)].number())) {
        const int gem = random ? drawGem() : wanted;
        grant(player, {{Kind::Item, 1, gem}});
        reply.set("ComposeCode", kFused).set("DestGem", {{"ID", gem}, {"Num", countOf(player.bag, gem)}});
    } else {
        Rewards back;
        if (const int id = rule["FailGoodID"].integer()) back.push_back({Kind::Item, rule["FailRtnNum"].integer(), id});
        reply.set("ComposeCode", kBroken).set("EncInfo", grant(player, back).EncInfo);
    }
    return reply.set("CurCoin", player["Coin"]).set("CurGold", player["Gold"]).set("PSIf", player.staminaInfo());
}

}  // namespace localworld
