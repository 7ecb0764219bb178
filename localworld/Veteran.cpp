#include "localworld/Veteran.h"

#include "db/DB.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "localworld/Strongholds.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kTeam = 5, kDressable = 10;  // of his heroes: who fights, and up to whom the bag holds gear
constexpr int kGoodsOfAKind = 12;

/// The highest quality step whose gear can be worn at the level.
int stepAt(Hero hero, int level) {
    const int most = DB::getTable("heroprop")[hero.id]["MaxColor"].integer();
    while (hero.color < most) {
        hero.color += 1;
        for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot)
            if (DB::getTable("equipprop")[gearFor(hero, slot)]["DressLevel"].integer() > level) return hero.color - 1;
    }
    return hero.color;
}

void giveHeroes(Player& player) {
    int place = 0;
    for (const Value& row : DB::getTable("heropubposprop")) {
        const int hero = row["HeroID"].integer(), needed = row["NeedFriendsPoin"].integer();
        ++place;
        if (findHero(player, hero)) continue;
        if (place % 4 != 0)
            recruit(player, hero);
        else
            player.souls[hero] = place % 8 == 0 ? needed : needed / 2;
    }
}

void trainFighter(Player& player, Hero& hero, int place, int level) {
    hero.level = level;
    hero.color = stepAt(hero, level);
    hero.star = 1 + level / 15;
    const bool advances = place == 1;
    if (advances) hero.color = std::max(1, hero.color - 1);
    for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot) {
        Piece& piece = dress(player, hero, gearFor(hero, slot));
        const int most = DB::getTable("equipprop")[piece.id]["StrengthenCeiling"].integer();
        piece.level = advances ? most : most / 2;
    }
    for (const Value& skill : learntSkills(hero).items()) hero.skills[skill["ID"].integer()] = 1 + level / 2;
    player.souls[hero.id] = 50;
}

void trainHeroes(Player& player, int level) {
    std::map<int, int>& places = editLineup(player, Formation::Normal).heroes;
    places.clear();
    int place = 0;
    for (const Value& row : DB::getTable("heropubposprop")) {
        Hero* hero = findHero(player, row["HeroID"].integer());
        if (!hero) continue;
        if (++place <= kTeam) {
            trainFighter(player, *hero, place, level);
            places[place] = hero->id;
            continue;
        }
        hero->level = std::max(1, level - place);
        if (place > kDressable) continue;
        for (int slot = 1; slot <= G_DEF::MAX_HERO_EQUIP_NUM; ++slot) player.bag[gearFor(*hero, slot)] += 1;
    }
}

void giveGoods(Player& player) {
    std::map<int, int> kinds;
    for (const Value& row : DB::getTable("goodsprop"))
        if (++kinds[row["MainKindID"].integer()] <= kGoodsOfAKind) player.bag[row["ID"].integer()] = 30;
}

void giveRunes(Player& player, int level) {
    std::vector<int> known;
    for (const Value& row : DB::getTable("runeprop")) {
        const ListCell needed(row["NeedLevel"]);
        int reached = 0;
        while (reached < needed.size() && needed.atStep(reached + 1).integer() <= level) ++reached;
        if (reached == 0) continue;
        player.runes[row["ID"].integer()] = reached;
        if (row["Sort"].integer() == 1) known.push_back(row["ID"].integer());
    }
    std::map<int, int>& slots = editLineup(player, Formation::Normal).runes;
    for (const Value& row : DB::getTable("runefomtprop")) {
        const auto slot = static_cast<std::size_t>(row["RuneFomtIdx"].integer());
        if (row["Level"].integer() <= level && slot <= known.size()) slots[static_cast<int>(slot)] = known[slot - 1];
    }
}

/// He has won every stronghold that his level opened before the last one, most of them with all stars.
void giveVictories(Player& player, int level) {
    for (const Value& row : DB::getTable("instanceprop"))
        if (row["Stop"].integer() == 0 && row["EnterLevel"].integer() < level)
            win(player, row, row["Idx"].integer() % 4 == 3 ? 2 : 3);
}

}  // namespace

void makeVeteran(Player& player, int level) {
    player.set("Level", level);
    player.set("Stamina", DB::getTable("heroupgradeprop")[level]["MaxPhyStrength"]);
    for (const char* money : {"Coin", "Gold", "YGod", "SkillP", "BoneP", "BossCoin", "Feats", "RuneExp"})
        player.set(money, 1000000);
    giveHeroes(player);
    trainHeroes(player, level);
    giveGoods(player);
    giveRunes(player, level);
    giveVictories(player, level);
}

}  // namespace localworld
