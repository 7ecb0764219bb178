#include "db/DB.h"
#include "localworld/Fight.h"

namespace localworld {

namespace {

constexpr int kSkills = 6, kRuneSlots = 4, kWaves = 3;

std::map<int, Known> runeSet(int number) {
    const Value& row = DB::getTable("runebattlefmtprop").find("Idx", number);
    std::map<int, Known> runes;
    for (int slot = 1; slot <= kRuneSlots; ++slot)
        if (const int rune = row[fmt::format("RuneID{}", slot)].integer())
            runes[slot] = {rune, row[fmt::format("RuneLevel{}", slot)].integer(1)};
    return runes;
}

Fighter readMonster(int monster) {
    const Value& row = DB::getTable("monsterprop").find("ID", monster);
    Fighter fighter{monster, 0, row["Level"].integer(1), row["Step"].integer(1), row["Star"].integer(1)};
    fighter.attributes = Attributes::of(row);
    fighter.immunity = row["StayState"].integer();
    for (int slot = 1; slot <= kSkills; ++slot) {
        const std::string column = fmt::format("SkillID{}", slot);
        const int level = row[column + "Level"].integer(1);
        const Value& skill = DB::getTable("skillprop").find("ID", row[column]);
        if (skill.isNothing()) continue;
        fighter.skills.push_back({skill["ID"].integer(), level});
        fighter.attributes.add(skill["AttrID"].integer(),
                               static_cast<int>(DB::result(skill, "AttrValue", {{"Level", level}})));
    }
    return fighter;
}

}  // namespace

Fighter heroAt(int place, const Hero& hero, const Strength& strength) {
    Fighter fighter{hero.id, place, hero.level, hero.color, hero.star, strength.total()};
    for (const Value& skill : learntSkills(hero).items())
        fighter.skills.push_back({skill["ID"].integer(), skill["Level"].integer(1)});
    return fighter;
}

int powerOf(const Fighter& fighter) {
    Strength strength;
    strength.own = fighter.attributes;
    for (const Known& skill : fighter.skills)
        strength.skillPower += skillPower(DB::getTable("skillprop")[skill.id], skill.level);
    return strength.power();
}

Fighter guardAt(int place, int id, int level) {
    Hero hero{id, level, 0, std::min(11, 1 + level / 6), std::min(5, 1 + level / 15), {}, {}, false};
    for (const Value& skill : skillList(hero).items()) hero.skills[skill["ID"].integer()] = 1 + level / 2;
    return heroAt(place, hero, strengthOf(hero));
}

int modelOf(int monster) {
    static std::map<int, int> known;
    if (known.empty())
        for (const Value& row : DB::getTable("monsterprop")) known[row["ID"].integer()] = row["ModelID"].integer();
    return countOf(known, monster);
}

Fighter monsterAt(int place, int monster) {
    static std::map<int, Fighter> known;  // a thousand neighbours fight with the same few hundred
    auto found = known.find(monster);
    if (found == known.end()) found = known.emplace(monster, readMonster(monster)).first;
    Fighter fighter = found->second;
    fighter.place = place;
    return fighter;
}

int freePlace(const std::vector<Fighter>& fighters) {
    int place = 1;
    while (place < kPlaces && std::ranges::find(fighters, place, &Fighter::place) != fighters.end()) ++place;
    return place;
}

Team teamOf(const Player& player, Formation formation) {
    const Lineup& lineup = lineupOf(player, formation);
    Team team{player.id, player["DispName"].text(), player["Level"].integer(), powerOf(player, formation)};
    for (auto& [place, id] : lineup.heroes)
        if (const Hero* hero = findHero(player, id))
            team.fighters.push_back(heroAt(place, *hero, strengthOf(player, *hero)));
    for (auto& [slot, rune] : lineup.runes) team.runes[slot] = {rune, countOf(player.runes, rune, 1)};
    return team;
}

Team foesOf(const Value& row, std::string_view columns, int heroLevel) {
    Team team;
    for (int place = 1; place <= kPlaces; ++place) {
        const int id = row[fmt::format("{}FmtIdx{}_MonsterID", columns, place)].integer();
        if (id == 0) continue;
        team.fighters.push_back(id > kLastHero ? monsterAt(place, id) : guardAt(place, id, heroLevel));
        Fighter& foe = team.fighters.back();
        foe.weakBelow = row["BossRageHpRace"].integer();
        foe.weakness = row["BossDecHpRate"].integer();
        team.level = std::max(team.level, foe.level);
        team.power += powerOf(foe);
    }
    team.runes = runeSet(row["RuneFmtID"].integer());
    for (const auto& [slot, rune] : team.runes) team.power += runePower(rune.id, rune.level);
    return team;
}

std::vector<Team> wavesOf(const Value& stronghold) {
    std::vector<Team> waves;
    for (int wave = 1; wave <= kWaves; ++wave) {
        Team foes = foesOf(stronghold, fmt::format("Group{}_", wave));
        if (!foes.fighters.empty()) waves.push_back(std::move(foes));
    }
    return waves;
}

}  // namespace localworld
