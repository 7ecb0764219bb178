// What the hero screen asks for: heroes grow by potions, souls, gear and skills.
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "localworld/Sources.h"
#include "localworld/Tasks.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kExpPotions = 10;

Value waitingHeroes(const Player& player) {
    Value waiting = Value::list();
    for (const Value& row : DB::getTable("heropubposprop")) {
        const int id = row["HeroID"].integer();
        if (findHero(player, id)) continue;
        const Value strongholds = strongholdsWith(player, id, Wanted::Souls);
        waiting.push({{"KindID", id},
                      {"SoulNum", countOf(player.souls, id)},
                      {"Color", DB::getTable("heroprop")[id]["Color"]},
                      {"Star", 0},
                      {"InstanceNum", strongholds.size()},
                      {"InstanceLst", strongholds}});
    }
    return waiting;
}

// Levelling

/// The experience that a hero has gathered when he reaches a level, or the highest one that there is.
int expAt(int level) {
    const Table& levels = DB::getTable("heroupgradeprop");
    return levels[std::min(level, levels.count())]["HeroExp"].integer();
}

/// A hero may go up to the end of the team's level. Only the last potion may carry him further, when he hasn't reached
/// the team's level before it.
bool mayTake(const Hero& hero, const std::map<int, int>& potions, int teamLevel) {
    const int before = expAt(hero.level) + hero.exp;
    int after = before;
    for (auto& [value, count] : potions) after += value * count;
    if (after <= expAt(teamLevel + 1)) return true;
    return std::ranges::any_of(potions, [&](auto& potion) { return after - potion.first < expAt(teamLevel); });
}

// Gear

bool wearsAll(const Hero& hero) {
    return hero.gear.size() >= static_cast<std::size_t>(G_DEF::MAX_HERO_EQUIP_NUM);
}

bool isStrengthened(const Hero& hero) {
    return std::ranges::all_of(hero.gear, [](auto& worn) {
        return worn.second.level >= DB::getTable("equipprop")[worn.second.id]["StrengthenCeiling"].integer();
    });
}

bool couldWear(const Player& player, const Hero& hero, int slot) {
    const int equipment = gearFor(hero, slot);
    return !hero.gear.count(slot) && countOf(player.bag, equipment) > 0 &&
           DB::getTable("equipprop")[equipment]["DressLevel"].integer() <= hero.level;
}

}  // namespace

/// Tells whether some hero could put on something new.
ANSWER(msgid_P_TODRESS_PROMPT_REQ) {
    for (auto& [id, hero] : player.heroes)
        for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot)
            if (couldWear(player, hero, slot)) return {{"IsPrompt", 1}};
    return {{"IsPrompt", 0}};
}

ANSWER(msgid_P_OPROLETAB_REQ) {
    const Value heroes = heroList(player), waiting = waitingHeroes(player);
    Value reply = {
        {"HeroNum", heroes.size()}, {"HeroLst", heroes}, {"HeroSoulNum", waiting.size()}, {"HeroSoulLst", waiting}};
    addBag(reply, player);
    return reply;
}

ANSWER(msgid_P_FETTER_TIP_REQ) {
    Hero* hero = findHero(player, request["HeroID"].integer());
    if (!hero) return refusal(errcode::hero_not_exist);
    hero->hasNewFetters = false;
    return {};
}

ANSWER(msgid_P_USEEXP_REQ) {
    Hero* hero = findHero(player, request["KindID"].integer());
    if (!hero) return refusal(errcode::hero_not_exist);
    Rewards price;
    std::map<int, int> potions;  // counts by what one is worth
    int exp = 0;
    for (const Value& entry : request["GdsLst"].items()) {
        const int id = entry["ID"].integer(), count = entry["Num"].integer();
        const Value& potion = DB::getTable("goodsprop")[id];
        if (potion["MainKindID"].integer() != kExpPotions || count < 1) return refusal(errcode::param_err);
        if (count > countOf(player.bag, id)) return refusal(errcode::goods_not_enough);
        price.push_back({Kind::Item, count, id});
        potions[potion["Value"].integer()] += count;
        exp += potion["Value"].integer() * count;
    }
    if (price.empty()) return refusal(errcode::param_err);
    if (!mayTake(*hero, potions, player["Level"].integer())) return refusal(errcode::hero_level_full);
    if (const int missing = take(player, price)) return refusal(missing);
    addExp(*hero, exp, DB::getTable("heroupgradeprop").count());

    Value left = Value::list();
    for (const Reward& used : price) left.push({{"ID", used.id}, {"Num", countOf(player.bag, used.id)}});
    const Value record = heroRecord(player, *hero);
    return {{"EncIf", {{"ID", Kind::Exp}, {"Param1", exp}, {"Param3", hero->level}, {"CurValue", hero->exp}}},
            {"HPower", record["Power"]},
            {"Num", left.size()},
            {"GdsLst", left},
            {"HeroInfo", record},
            {"CurPower", powerOf(player)}};
}

ANSWER(msgid_P_ASESTAR_REQ) {
    enum Flag { NewStar, Recruit };
    const int id = request["HeroID"].integer();
    if (DB::getTable("heropubposprop").find("HeroID", id).isNothing()) return refusal(errcode::hero_not_exist);
    Hero* hero = findHero(player, id);
    const Reward souls{Kind::Souls, soulsNeeded(player, id), id};
    if (request["Flag"].integer() == Recruit) {
        if (hero) return refusal(errcode::hero_have_exist);
        if (const int missing = take(player, {souls})) return refusal(missing);
        hero = &recruit(player, id);
    } else {
        if (!hero) return refusal(errcode::hero_not_exist);
        if (hero->star >= kMostStars) return refusal(errcode::hero_star_full);
        if (const int missing = take(player, {souls})) return refusal(missing);
        hero->star += 1;
    }
    const Value powers = heroPowers(player);
    return {{"HeroInfo", heroRecord(player, *hero)},
            {"SkillIf", skillList(*hero)},
            {"HNum", powers.size()},
            {"HPower", powers},
            {"CurPower", powerOf(player)}};
}

ANSWER(msgid_P_RAISE_STAR_REQ) {
    Hero* hero = findHero(player, request["KindID"].integer());
    if (!hero) return refusal(errcode::hero_not_exist);
    if (hero->color >= DB::getTable("heroprop")[hero->id]["MaxColor"].integer())
        return refusal(errcode::advance_reach_max_level);
    if (!wearsAll(*hero)) return refusal(errcode::dress_equip_not_full);
    if (!isStrengthened(*hero)) return refusal(errcode::equip_streng_not_full);
    for (auto& [slot, piece] : hero->gear)
        for (auto& [hole, gem] : piece.gems)
            if (gem) player.bag[gem] += 1;
    hero->gear.clear();
    hero->color += 1;
    return {{"HeroIf", heroRecord(player, *hero)}, {"CurPower", powerOf(player)}};
}

ANSWER(msgid_P_DRESS_REQ) {
    Hero* hero = findHero(player, request["KindID"].integer());
    if (!hero) return refusal(errcode::hero_not_exist);
    const int slot = request["DressPos"].integer(), equipment = gearFor(*hero, slot);
    if (equipment == 0) return refusal(errcode::equip_place_err);
    if (hero->gear.count(slot)) return refusal(errcode::equip_is_dressed);
    if (DB::getTable("equipprop")[equipment]["DressLevel"].integer() > hero->level)
        return refusal(errcode::hero_level_not_enough);
    if (take(player, {{Kind::Item, 1, equipment}})) return refusal(errcode::equip_not_exist);
    dress(player, *hero, equipment);
    return {{"LeftEqp", {{"ID", equipment}, {"PileCount", countOf(player.bag, equipment)}}},
            {"HeroIf", heroRecord(player, *hero)},
            {"CurPower", powerOf(player)}};
}

ANSWER(msgid_P_CHIP_COMP_REQ) {
    const int equipment = request["DestID"].integer();
    const Value& recipe = DB::getTable("equipcompprop").find("ID", equipment);
    if (recipe.isNothing()) return refusal(errcode::equip_not_exist);
    const int chip = recipe["Chip1ID"].integer();
    if (take(player, {{Kind::Item, recipe["Chip1Num"].integer(), chip}})) return refusal(errcode::chip_not_enough);
    grant(player, {{Kind::Item, 1, equipment}});
    return {{"LeftIf", {{"ID", chip}, {"Num", countOf(player.bag, chip)}}},
            {"DestEqp", {{"ID", equipment}, {"PileCount", countOf(player.bag, equipment)}}}};
}

ANSWER(msgid_P_OPSKILLTAB_REQ) {
    Value heroes = Value::list();
    for (auto& [id, hero] : player.heroes) heroes.push({{"KindID", id}, {"SkillIf", skillList(hero)}});
    return {{"SkillP", player["SkillP"]}, {"HeroNum", heroes.size()}, {"HeroLst", heroes}};
}

ANSWER(msgid_P_SKILLUP_REQ) {
    Hero* hero = findHero(player, request["HeroID"].integer());
    if (!hero) return refusal(errcode::hero_not_exist);
    const int id = request["SkillID"].integer();
    const Value skills = skillList(*hero);
    const auto skill =
        std::ranges::find_if(skills.items(), [id](const Value& entry) { return entry["ID"].integer() == id; });
    if (skill == skills.items().end() || !(*skill)["IsOpen"].truth()) return refusal(errcode::skill_not_open);
    const Value& row = DB::getTable("skillprop")[id];
    const int level = (*skill)["Level"].integer();
    if (hero->level < row["UpNeedLevelInterval"].integer() * level) return refusal(errcode::hero_level_not_enough);
    const int coins = static_cast<int>(DB::result(row, "UpNeedCoin", {{"Level", level + 1}}));
    if (const int missing = take(player, {{Kind::Coin, coins}, {Kind::SkillP, row["UpNeedSkillP"].integer()}}))
        return refusal(missing);
    hero->skills[id] = level + 1;
    did(player, G_DEF::ETT_SkillUp);
    return {{"SkillIf", {{"ID", id}, {"Level", level + 1}}},
            {"CurSkillP", player["SkillP"]},
            {"CurCoin", player["Coin"]},
            {"HPower", strengthOf(player, *hero).power()},
            {"HeroInfo", heroRecord(player, *hero)},
            {"CurPower", powerOf(player)}};
}

}  // namespace localworld
