#include "localworld/Entry.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/GuideTasks.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Mail.h"
#include "localworld/Prizes.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kGuides = 25;                 // how many steps the tutorial has; each is 0 until it is done
constexpr int kCoins = 20000, kGems = 300;  // what a new player has; the table of new roles would make him rich
constexpr int kFirstHero = 7, kHisWeapon = 902;

const std::string& anyOf(const std::vector<std::string>& names) {
    return names[static_cast<std::size_t>(chance::between(0, static_cast<int>(names.size()) - 1))];
}

std::vector<std::string> namesIn(const char* pool, std::initializer_list<const char*> columns) {
    std::vector<std::string> names;
    for (const Value& row : DB::getTable(pool))
        for (const char* column : columns)
            if (!row[column].text().empty()) names.push_back(row[column].text());
    if (names.empty()) names.emplace_back();
    return names;
}

std::string freeName(const World& world) {
    const char* pool = world.language == "EN" ? "dspnamepool1" : "dspnamepool";
    const auto family = namesIn(pool, {"FamilyName"}), given = namesIn(pool, {"MaleName", "FemaleName"});
    const auto used = [&](const std::string& name) {
        return std::any_of(world.players.begin(), world.players.end(),
                           [&](auto& entry) { return entry.second["DispName"].text() == name; });
    };
    constexpr int kPatience = 50;  // after so many tries most names are taken, and a number is added
    std::string name = anyOf(family) + anyOf(given);
    for (int tries = 1; used(name) || name.size() > G_DEF::DSPNAME_LEN; ++tries)
        name = anyOf(family) + anyOf(given) + (tries > kPatience ? std::to_string(tries) : "");
    return name;
}

}  // namespace

Player& createPlayer(World& world, int account, int captain, int channel) {
    const std::string name = freeName(world);
    Player& player = world.addPlayer(account);
    player.set("DispName", name);
    player.set("MHero", captain);
    player.set("Level", 1);
    player.set("Exp", 0);
    const Value& start = DB::getTable("playerdefaultcfg")[1];
    for (const char* entry : {"YGod", "SkillP", "BoneP", "MaxCarryHeroNum"}) player.set(entry, start[entry].number());
    player.set("Coin", kCoins);
    player.set("Gold", kGems);
    player.set("VipLevel", 0);
    player.set("Stamina", DB::getTable("heroupgradeprop")[1]["MaxPhyStrength"].number());
    player.set("StaminaSince", timing::calendar());
    player.set("Guide", Value(Value::List(kGuides, 0)));
    giveFirstHero(player);
    grant(player, prizesIn(DB::getTable("firstregrewardsprop").find("ChannelID", channel)));
    if (world.welcome) world.welcome(player);
    passGuideTasks(player);
    return player;
}

void giveFirstHero(Player& player) {
    if (!player.heroes.empty()) return;
    grant(player, {{Kind::Hero, 1, kFirstHero}, {Kind::Item, 1, kHisWeapon}});
    editLineup(player, Formation::Normal).heroes = {{1, kFirstHero}};
}

Value entryOf(Player& player) {
    Value entry = Value::object({{"PlayerID", player.id}, {"PSIf", player.staminaInfo()}, {"Power", powerOf(player)}});
    for (const char* name : {"DispName", "Level", "Exp", "Coin", "Gold", "VipLevel", "MHero", "Guide", "NIID", "EIID"})
        entry.set(name, player[name].isNothing() ? Value(0) : player[name]);
    return entry;
}

/// After a lost connection the client asks for everything. Answers that got lost may have changed the player.
ANSWER(msgid_P_LOAD_REQ) {
    constexpr int kEverything = 2;
    if (request["LoadType"].integer() == kEverything) tellTotals(player);
    tellOfMail(player);
    forgetDots(player);
    const Value& bonuses = player["PlusLst"];
    return {{"PlusNum", bonuses.size()}, {"PlusLst", bonuses.isList() ? bonuses : Value::list()}};
}

}  // namespace localworld
