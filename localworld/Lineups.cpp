#include "localworld/Lineups.h"

#include "db/DB.h"
#include "localworld/Dots.h"
#include "messages/Constants.h"
#include "messages/ErrCode.h"

namespace localworld {

namespace {

constexpr int kMostHeroes = 5;

Value runeEntry(const Player& player, int rune, int slot) {
    const int level = countOf(player.runes, rune);
    return {{"RuneID", rune}, {"RuneFomtID", slot}, {"RuneLevel", level}, {"RunePower", runePower(rune, level)}};
}

}  // namespace

DOT(Dot::LineUp, lineupHasRoom) {
    return canPlaceAnother(player);
}

bool canPlaceAnother(const Player& player) {
    const std::size_t placed = lineupOf(player, Formation::Normal).heroes.size();
    return placed < kMostHeroes && placed < player.heroes.size();
}

const Lineup& lineupOf(const Player& player, Formation formation) {
    static const Lineup nobody;
    for (const Formation wanted : {formation, Formation::Normal})
        if (auto found = player.lineups.find(int(wanted)); found != player.lineups.end()) return found->second;
    return nobody;
}

Lineup& editLineup(Player& player, Formation formation) {
    return player.lineups.try_emplace(int(formation), lineupOf(player, formation)).first->second;
}

int placeOf(const Player& player, int hero, Formation formation) {
    for (auto& [place, id] : lineupOf(player, formation).heroes)
        if (id == hero) return place;
    return 0;
}

int runePower(int rune, int level) {
    if (level == 0) return 0;
    return static_cast<int>(DB::result(DB::getTable("runeprop").find("ID", rune), "Power", {{"Level", level}}));
}

int powerOf(const Player& player, Formation formation) {
    const Lineup& lineup = lineupOf(player, formation);
    int power = 0;
    for (auto& [place, id] : lineup.heroes)
        if (const Hero* hero = findHero(player, id)) power += strengthOf(player, *hero).power();
    for (auto& [slot, rune] : lineup.runes) power += runePower(rune, countOf(player.runes, rune));
    return power;
}

int saveHeroes(Player& player, Formation formation, const Value& heroes) {
    std::map<int, int> places;
    for (const Value& entry : heroes.items()) {
        const int place = entry["FmtIdx"].integer(), hero = entry["HeroID"].integer();
        if (!findHero(player, hero)) return errcode::hero_not_exist;
        const bool twice = std::ranges::any_of(places, [&](auto& other) { return other.second == hero; });
        if (place < 1 || place > kPlaces || twice || !places.emplace(place, hero).second) return errcode::formation_err;
    }
    if (places.size() > kMostHeroes) return errcode::formation_hero_full;
    if (places.empty() && formation != Formation::Tower) return errcode::formation_no_hero;
    editLineup(player, formation).heroes = places;
    return 0;
}

int saveRunes(Player& player, Formation formation, const Value& runes) {
    std::map<int, int> slots;
    for (const Value& entry : runes.items()) {
        const int slot = entry["RuneFomtID"].integer(), rune = entry["RuneID"].integer();
        if (rune == 0) continue;
        if (countOf(player.runes, rune) == 0) return errcode::rune_not_exist;
        const Value& row = DB::getTable("runefomtprop").find("RuneFomtIdx", slot);
        if (row.isNothing() || row["Level"].integer() > player["Level"].integer()) return errcode::rune_slot_not_open;
        const bool twice = std::ranges::any_of(slots, [&](auto& other) { return other.second == rune; });
        if (twice || !slots.emplace(slot, rune).second) return errcode::rune_slot_repeat;
    }
    editLineup(player, formation).runes = slots;
    return 0;
}

Value openFormation(const Player& player, Formation formation) {
    Value heroes = Value::list();
    for (auto& [id, hero] : player.heroes) heroes.push(placedHero(player, hero, formation));
    return {{"HeroNum", heroes.size()}, {"HeroLst", heroes}, {"RuneLst", runeList(player, formation)}};
}

Value placedHero(const Player& player, const Hero& hero, Formation formation) {
    const Strength strength = strengthOf(player, hero);
    return {{"KindID", hero.id},
            {"Level", hero.level},
            {"Color", hero.color},
            {"StarLv", hero.star},
            {"Power", strength.power()},
            {"FomtIdx", placeOf(player, hero.id, formation)},
            {"CareerID", DB::getTable("heroprop")[hero.id]["CareerID"]},
            {"Attr2", strength.total().block()},
            {"SkillIf", learntSkills(hero)}};
}

Value teamList(const Player& player, Formation formation) {
    Value team = Value::list();
    for (auto& [place, id] : lineupOf(player, formation).heroes)
        if (const Hero* hero = findHero(player, id))
            team.push({{"HeroID", id},
                       {"Level", hero->level},
                       {"Color", hero->color},
                       {"Star", hero->star},
                       {"FomtIdx", place}});
    return team;
}

Value runeList(const Player& player, Formation formation) {
    Value runes = Value::list();
    for (auto& [slot, rune] : lineupOf(player, formation).runes) runes.push(runeEntry(player, rune, slot));
    return runes;
}

Value runeEditQueue(const Player& player, Formation formation) {
    const std::map<int, int>& slots = lineupOf(player, formation).runes;
    Value queue = Value::list();
    for (const Value& row : DB::getTable("runeprop")) {
        const int rune = row["ID"].integer();
        const auto found = std::ranges::find_if(slots, [&](auto& slot) { return slot.second == rune; });
        queue.push(runeEntry(player, rune, found == slots.end() ? 0 : found->first));
    }
    return queue;
}

}  // namespace localworld
