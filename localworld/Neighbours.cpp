#include "localworld/Neighbours.h"

#include "db/DB.h"
#include "messages/CliPrompt.h"

#include <algorithm>
#include <map>
#include <set>

namespace localworld {

namespace {

constexpr int kFirstId = 910000;     // players have lower ones, and so have those who offer parties
constexpr std::size_t kStride = 37;  // between the names of two neighbours, so that they don't sound alike

// The table of English names has too few for a thousand people. Each pair of these words names one.
constexpr const char *kHow[] = {"Brave", "Napping",  "Lucky",  "Captain", "Old",    "Silver", "Wild",   "Happy",
                                "Tiny",  "Midnight", "Sunny",  "Grumpy",  "Swift",  "Humble", "Golden", "Rusty",
                                "Merry", "Sleepy",   "Clever", "Stormy",  "Little", "Doctor", "Gentle", "Proud",
                                "Royal", "Shy",      "Mossy",  "Frosty",  "Lady",   "Bold",   "Misty",  "Jolly"},
                     *kWhat[] = {"Teapot", "Fox",    "Crumb",  "Badger", "Pickle", "Lantern", "Otter",   "Thimble",
                                 "Raven",  "Button", "Walnut", "Turnip", "Comet",  "Biscuit", "Heron",   "Kettle",
                                 "Moth",   "Acorn",  "Pepper", "Anchor", "Newt",   "Bramble", "Feather", "Muffin",
                                 "Hammer", "Clover", "Goose",  "Candle", "Marble", "Drum",    "Whisk",   "Pebble"};

std::vector<std::string> column(const char* pool, const char* name) {
    std::vector<std::string> names;
    for (const Value& row : DB::getTable(pool))
        if (!row[name].text().empty()) names.push_back(row[name].text());
    return names;
}

std::string nameOf(const std::string& language, std::size_t number) {
    static const std::vector<std::string> family = column("dspnamepool", "FamilyName");
    static const std::vector<std::string> given = column("dspnamepool", "MaleName");
    if (language == "EN") {
        constexpr std::size_t kWords = std::size(kHow);
        return fmt::format("{} {}", kHow[number % kWords], kWhat[(number / kWords + number * 7) % kWords]);
    }
    if (family.empty() || given.empty()) return {};
    const std::string name = family[number % family.size()] + given[number * kStride % given.size()];
    return language == "TW" ? CliPrompt::traditional(name) : name;
}

const Value& rowOf(int id) {
    return DB::getTable("robotprop")[id - kFirstId];
}

std::vector<Neighbour> make(const std::string& language) {
    std::vector<Neighbour> all;
    std::set<std::string> used;
    for (const Value& row : DB::getTable("robotprop")) {
        Neighbour one;
        one.id = kFirstId + row["Idx"].integer();
        one.name = nameOf(language, all.size());
        if (!used.insert(one.name).second) used.insert(one.name += std::to_string(one.id - kFirstId));
        const Team team = one.team();
        one.level = team.level;
        one.power = team.power;
        // Most teams have the same few guards in front, so each has another place for its captain.
        if (!team.fighters.empty()) one.captain = modelOf(team.fighters[all.size() % team.fighters.size()].kind);
        all.push_back(std::move(one));
    }
    std::ranges::stable_sort(all, std::greater{}, &Neighbour::power);
    for (Neighbour& one : all) one.rank = static_cast<int>(&one - all.data()) + 1;
    return all;
}

}  // namespace

Team Neighbour::team() const {
    Team team = foesOf(rowOf(id), "");
    team.player = id;
    team.name = name;
    return team;
}

const std::vector<Neighbour>& neighbours(const World& world) {
    static std::map<std::string, std::vector<Neighbour>> known;
    auto found = known.find(world.language);
    if (found == known.end()) found = known.emplace(world.language, make(world.language)).first;
    return found->second;
}

const Neighbour* findNeighbour(const World& world, int id) {
    for (const Neighbour& one : neighbours(world))
        if (one.id == id) return &one;
    return nullptr;
}

}  // namespace localworld
