#include "localworld/People.h"

#include "base/Text.h"
#include "db/DB.h"
#include "localworld/ArenaLadder.h"
#include "localworld/Daily.h"
#include "localworld/Lineups.h"
#include "localworld/Neighbours.h"
#include "messages/CliPrompt.h"

#include <algorithm>

namespace localworld {

namespace {

Person personOf(const Neighbour& one) {
    // One in four neighbours has a VIP level, and one in three isn't in the game.
    const int vip = one.rank % 4 == 0 ? one.rank % 13 : 0;
    return {one.id, one.name, one.captain, one.level, vip, one.power, 0, one.rank % 3 != 0};
}

Person personOf(const Player& one) {
    return {one.id,
            one["DispName"].text(),
            one["MHero"].integer(),
            one["Level"].integer(),
            one["VipLevel"].integer(),
            powerOf(one),
            0,
            one.isPresent()};
}

Person withRank(Person person, const ArenaLadder& ladder) {
    person.rank = ladder.rankOf(person.id);
    return person;
}

}  // namespace

std::optional<Person> findPerson(World& world, const Player& asking, int id) {
    const ArenaLadder ladder(world, asking.zone());
    if (const Neighbour* neighbour = findNeighbour(world, id)) return withRank(personOf(*neighbour), ladder);
    const auto found = world.players.find(id);
    if (found == world.players.end() || found->second.zone() != asking.zone()) return {};
    return withRank(personOf(found->second), ladder);
}

std::vector<Person> findPeople(World& world, const Player& asking, const std::string& text) {
    const std::string wanted = lower(text);
    const ArenaLadder ladder(world, asking.zone());
    std::vector<Person> found;
    const auto take = [&](const auto& one, const std::string& name) {
        if (lower(name).find(wanted) != std::string::npos) found.push_back(withRank(personOf(one), ladder));
    };
    for (const auto& [id, player] : world.players)
        if (id != asking.id && player.zone() == asking.zone()) take(player, player["DispName"].text());
    for (const Neighbour& neighbour : neighbours(world)) take(neighbour, neighbour.name);
    return found;
}

Relation relationTo(const Player& player, int other) {
    if (isIn(player, "Blacklist", other)) return Relation::Blacklisted;
    if (isIn(player, "Friends", other)) return Relation::Friend;
    return isIn(player, "Applicants", other) ? Relation::Applicant : Relation::Stranger;
}

bool isIn(const Player& player, const char* list, int other) {
    const Value::List& ids = player[list].items();
    return std::ranges::find(ids, Value(other)) != ids.end();
}

void addTo(Player& player, const char* list, int other) {
    if (!isIn(player, list, other)) player.set(list, Value(player[list]).push(other));
}

bool removeFrom(Player& player, const char* list, int other) {
    Value::List ids = player[list].items();
    if (std::erase(ids, Value(other)) == 0) return false;
    player.set(list, Value(std::move(ids)));
    return true;
}

Value personEntry(const Player& player, const Person& person) {
    return {{"PlayerID", person.id},
            {"DispName", person.name},
            {"CHeroID", person.captain},
            {"SocType", relationTo(player, person.id)},
            {"IsOnline", person.online ? 1 : 0},
            {"FLevel", person.level},
            {"FVip", person.vip},
            {"FPower", person.power},
            {"FRank", person.rank},
            {"HasPresentPhy", Daily{giftsTo(person.id)}.count(player) > 0 ? 1 : 0}};
}

std::string giftsTo(int other) {
    return "Stamina for " + std::to_string(other);
}

std::string said(const World& world, std::string_view chinese, std::string_view english) {
    if (world.language == "TW") return CliPrompt::traditional(chinese);
    return std::string(world.language == "EN" ? english : chinese);
}

std::string said(const World& world, const Words& words) {
    return said(world, words.chinese, words.english);
}

}  // namespace localworld
