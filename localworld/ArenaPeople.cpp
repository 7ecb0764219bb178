// Who stands in the arena: players, and neighbours who fight like players do.
#include "db/DB.h"
#include "localworld/Arena.h"
#include "localworld/Neighbours.h"

namespace localworld {

namespace {

constexpr int kMostWins = 1200;  // of the first neighbour; each rank has one less

/// The coins and diamonds that a rank earns each night.
void setNightly(Value& told, int rank) {
    const Value& row = rankRow("racerankenc", rank);
    told.set("EncCoin", row["EncResID1Param1"].integer()).set("EncGold", row["EncResID2Param1"].integer());
}

/// Monsters fight for a neighbour. Other players see the heroes whom these look like.
Value heroesOf(const Team& team) {
    Value heroes = Value::list();
    for (const Fighter& fighter : team.fighters)
        heroes.push({{"HeroID", modelOf(fighter.kind)},
                     {"Level", fighter.level},
                     {"Color", fighter.color},
                     {"Star", fighter.star},
                     {"FomtIdx", fighter.place}});
    return heroes;
}

Value runesOf(const Team& team) {
    Value runes = Value::list();
    for (const auto& [slot, rune] : team.runes)
        runes.push({{"RuneID", rune.id}, {"RuneFomtID", slot}, {"RuneLevel", rune.level}});
    return runes;
}

Value tellNeighbour(const Neighbour& neighbour) {
    const Team team = neighbour.team();
    return {{"DispName", neighbour.name},
            {"MHeroID", neighbour.captain},
            {"Level", neighbour.level},
            {"Power", neighbour.power},
            {"THeroLst", heroesOf(team)},
            {"FormtRune", runesOf(team)},
            {"SuccessNum", std::max(1, kMostWins - neighbour.rank)}};
}

Value tellPlayer(const Player& player) {
    return {{"DispName", player["DispName"]},
            {"MHeroID", player["MHero"]},
            {"Level", player["Level"]},
            {"Power", powerOf(player)},
            {"THeroLst", teamList(player, Formation::Normal)},
            {"FormtRune", runeList(player, Formation::Normal)},
            {"SuccessNum", player["ArenaWins"].integer()}};
}

}  // namespace

Value arenaPlayer(World& world, int id, int rank) {
    const Neighbour* neighbour = findNeighbour(world, id);
    const auto player = world.players.find(id);
    if (!neighbour && player == world.players.end()) return {};
    Value told = neighbour ? tellNeighbour(*neighbour) : tellPlayer(player->second);
    told.set("ID", id).set("Rank", rank).set("THeroNum", told["THeroLst"].size());
    setNightly(told, rank);
    return told;
}

Team arenaTeam(World& world, int id) {
    if (const Neighbour* neighbour = findNeighbour(world, id)) return neighbour->team();
    const auto player = world.players.find(id);
    return player == world.players.end() ? Team{} : teamOf(player->second, Formation::Normal);
}

}  // namespace localworld
