#include "localworld/Entry.h"

#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/GuideTasks.h"
#include "localworld/Guides.h"
#include "localworld/Handlers.h"
#include "localworld/Letters.h"
#include "localworld/Lineups.h"
#include "localworld/Mail.h"
#include "localworld/Occasions.h"
#include "localworld/Prizes.h"
#include "localworld/Pub.h"

namespace localworld {

namespace {

constexpr int kCoins = 20000, kDiamonds = 300;  // what a new player has; the table of new roles would make him rich
constexpr int kFirstHero = 7, kHisWeapon = 902;

}  // namespace

Player& createPlayer(World& world, int account, int captain, int channel) {
    Player& player = world.addPlayer(account);
    player.set("DispName", "");  // the tutorial asks for one
    player.set("MHero", captain);
    player.set("Level", 1);
    player.set("Exp", 0);
    const Value& start = DB::getTable("playerdefaultcfg")[1];
    for (const char* entry : {"YGod", "SkillP", "BoneP", "MaxCarryHeroNum"}) player.set(entry, start[entry].number());
    player.set("Coin", kCoins);
    player.set("Gold", kDiamonds);
    player.set("VipLevel", 0);
    player.set("Stamina", DB::getTable("heroupgradeprop")[1]["MaxPhyStrength"].number());
    player.set("StaminaSince", timing::calendar());
    player.set("Guide", newGuides());
    giveFirstHero(player);
    keepGuests(player);
    grant(player, prizesIn(DB::getTable("firstregrewardsprop").find("ChannelID", channel)));
    welcomeByMail(world, player);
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
    const Value bonuses = player["PlusLst"].isList() ? player["PlusLst"] : charmsToday(request.world);
    return {{"PlusNum", bonuses.size()}, {"PlusLst", bonuses}};
}

}  // namespace localworld
