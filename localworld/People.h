#pragma once

#include "localworld/World.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace localworld {

/// Somebody whom a player can meet in chat and among friends: another player, or one of the neighbours.
struct Person {
    int id = 0;
    std::string name;
    int captain = 0, level = 0, vip = 0, power = 0;
    int rank = 0;  // in the arena; 0 for one who has never been there
    bool online = false;
};
/// Gives nothing for an id that nobody has whom this player can meet.
std::optional<Person> findPerson(World& world, const Player& asking, int id);
/// Everybody whose name holds the text, capitals apart.
std::vector<Person> findPeople(World& world, const Player& asking, const std::string& text);

/// How somebody stands to a player.
enum class Relation { Stranger = 1, Applicant, Friend, Blacklisted };
Relation relationTo(const Player& player, int other);

// Each player has lists of ids, one for each relation: the entries `Friends`, `Applicants` and `Blacklist`.

bool isIn(const Player& player, const char* list, int other);
void addTo(Player& player, const char* list, int other);
/// Takes somebody out of a list of the player, and says whether he was in it.
bool removeFrom(Player& player, const char* list, int other);

/// The entry of a player in lists and notices, as `player` sees him.
Value personEntry(const Player& player, const Person& person);

/// The name under which `Daily` counts the stamina that a player gives to that one.
std::string giftsTo(int other);

/// A text in both languages.
struct Words {
    const char *chinese, *english;
};
/// Picks the text in the language of this world.
std::string said(const World& world, std::string_view chinese, std::string_view english);
std::string said(const World& world, const Words& words);

}  // namespace localworld
