#include "localworld/Heroes.h"

#include "db/DB.h"
#include "localworld/Lineups.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

// The columns of the hero table that list what is worn in each slot, step by step.
constexpr const char* kGearLists[] = {"HelmetList", "WeaponList",  "TrousersList",
                                      "GloveList",  "ClothesList", "ShoesList"};

enum Whereabouts { Carried = 1, InFormation = 2 };

template <class Heroes>
auto* findIn(Heroes& heroes, int id) {
    const auto found = heroes.find(id);
    return found == heroes.end() ? nullptr : &found->second;
}

Value gearList(const Hero& hero) {
    Value worn = Value::list();
    for (auto& [slot, piece] : hero.gear) {
        Value gems = Value::list();
        for (int hole = 1; hole <= G_DEF::MAX_INLAY_NUM; ++hole) gems.push(countOf(piece.gems, hole));
        worn.push({{"ID", piece.id},
                   {"Idx", piece.number},
                   {"Level", piece.level},
                   {"Color", DB::getTable("equipprop")[piece.id]["EquipColor"]},
                   {"InlayGen", gems}});
    }
    return worn;
}

}  // namespace

const Hero* findHero(const Player& player, int id) {
    return findIn(player.heroes, id);
}

Hero* findHero(Player& player, int id) {
    return findIn(player.heroes, id);
}

Hero& recruit(Player& player, int id) {
    Hero& hero = player.heroes[id];
    hero.id = id;
    hero.color = DB::getTable("heroprop")[id]["Color"].integer(1);
    hero.star = DB::getTable("heropubposprop").find("HeroID", id)["Star"].integer(1);
    for (const Value& row : DB::getTable("fettersprop"))
        for (const char* partner : {"FettersKindID1", "FettersKindID2", "FettersKindID3"})
            if (row[partner].integer() == id)
                if (Hero* other = findHero(player, row["KindID"].integer())) other->hasNewFetters = true;
    return hero;
}

int soulsNeeded(const Player& player, int id) {
    const Value& needs = DB::getTable("heropubposprop").find("HeroID", id);
    const Hero* hero = findHero(player, id);
    return needs[hero ? fmt::format("IntimateExp{}", hero->star + 1) : std::string("NeedFriendsPoin")].integer();
}

int addExp(Hero& hero, int exp, int highestLevel) {
    const Table& levels = DB::getTable("heroupgradeprop");
    const auto gathered = [&] { return levels[hero.level]["HeroExp"].integer() + hero.exp; };
    const int before = gathered();
    hero.exp += exp;
    for (;;) {
        const Value &now = levels[hero.level], &next = levels[hero.level + 1];
        const int needed = next["HeroExp"].integer() - now["HeroExp"].integer();
        if (next.isNothing()) hero.exp = 0;
        if (next.isNothing() || hero.exp < needed) return gathered() - before;
        if (hero.level >= highestLevel) {
            hero.exp = needed - 1;
            return gathered() - before;
        }
        hero.exp -= needed;
        hero.level += 1;
    }
}

int gearFor(const Hero& hero, int slot) {
    if (slot < 1 || slot > G_DEF::MAX_HERO_EQUIP_NUM) return 0;
    return ListCell(DB::getTable("heroprop")[hero.id][kGearLists[slot - 1]]).atStep(hero.color).integer();
}

Piece& dress(Player& player, Hero& hero, int equipment) {
    const int slot = DB::getTable("equipprop")[equipment]["PosKindID"].integer();
    return hero.gear[slot] = {equipment, static_cast<int>(player.add("LastPiece", 1)), 0, {}};
}

Value heroRecord(const Player& player, const Hero& hero) {
    const Strength strength = strengthOf(player, hero);
    const int place = placeOf(player, hero.id, Formation::Normal);
    return {{"KindID", hero.id},
            {"Level", hero.level},
            {"Exp", hero.exp},
            {"Color", hero.color},
            {"Star", hero.star},
            {"SoulNum", countOf(player.souls, hero.id)},
            {"Power", strength.power()},
            {"BAttr", strength.own.block()},
            {"EAttr", strength.gear.block()},
            {"SAttr", strength.skills.block()},
            {"FomtIdx", place},
            {"Pos", place ? InFormation : Carried},
            {"EquipNum", hero.gear.size()},
            {"EquipIf", gearList(hero)},
            {"IsHistoryShow", hero.hasNewFetters ? 1 : 0}};
}

Value heroList(const Player& player) {
    Value heroes = Value::list();
    for (auto& [id, hero] : player.heroes) heroes.push(heroRecord(player, hero));
    return heroes;
}

Value skillList(const Hero& hero) {
    const Value& row = DB::getTable("heroprop")[hero.id];
    Value skills = Value::list();
    for (int slot = 1; slot <= G_DEF::SKILL_NUM_PER_HERO; ++slot) {
        const int id = row[fmt::format("SkillID{}", slot)].integer();
        if (id == 0) continue;
        const int step = DB::getTable("skillprop")[id]["OpenNeedColorLevel"].integer();
        skills.push({{"ID", id},
                     {"Level", countOf(hero.skills, id, 1)},
                     {"IsOpen", step <= hero.color ? 1 : 0},
                     {"OpenLv", step}});
    }
    return skills;
}

Value learntSkills(const Hero& hero) {
    Value learnt = Value::list();
    for (const Value& skill : skillList(hero).items())
        if (skill["IsOpen"].truth()) learnt.push(skill);
    return learnt;
}

Value heroPowers(const Player& player) {
    Value powers = Value::list();
    for (auto& [id, hero] : player.heroes) powers.push({{"KindID", id}, {"HPower", strengthOf(player, hero).power()}});
    return powers;
}

}  // namespace localworld
