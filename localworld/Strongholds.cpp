#include "localworld/Strongholds.h"

#include "db/DB.h"
#include "localworld/Daily.h"
#include "messages/Constants.h"
#include "messages/ErrCode.h"

namespace localworld {

namespace {

constexpr int kApart = 10000;  // from one type's `Idx` to the next one's
constexpr int kNormal = 1;

std::string keyOf(const Value& stronghold) {
    return stronghold["Idx"].text();
}

/// The nearest stronghold before this one in its type; nothing for the first. Closed slots don't count.
const Value& before(const Value& stronghold) {
    const Value* previous = &kNothing;
    for (const Value& row : DB::getTable("instanceprop")) {
        if (row["Idx"] == stronghold["Idx"]) break;
        if (row["InstanceType"] == stronghold["InstanceType"] && row["Stop"].integer() == 0) previous = &row;
    }
    return *previous;
}

}  // namespace

int starsAt(const Player& player, const Value& stronghold) {
    return player["Stars"][keyOf(stronghold)].integer();
}

int win(Player& player, const Value& stronghold, int stars) {
    const int known = starsAt(player, stronghold), idx = stronghold["Idx"].integer();
    Value all = player["Stars"];
    player.set("Stars", all.set(keyOf(stronghold), std::max(known, stars)));
    const char* furthest = stronghold["InstanceType"].integer() == kNormal ? "NIID" : "EIID";
    player.set(furthest, std::max(player[furthest].integer(), idx));
    return known;
}

int closedBy(const Player& player, const Value& stronghold) {
    if (stronghold.isNothing() || stronghold["Stop"].integer() != 0) return errcode::instance_not_exist;
    if (player["Level"].integer() < stronghold["EnterLevel"].integer()) return errcode::team_level_not_enough;
    const Value& easier = DB::getTable("instanceprop").find("Idx", stronghold["Idx"].integer() - kApart);
    if (!easier.isNothing() && easier["Stop"].integer() == 0 && starsAt(player, easier) == 0)
        return errcode::instance_before_not_pass;
    const Value& previous = before(stronghold);
    return previous.isNothing() || starsAt(player, previous) > 0 ? 0 : errcode::instance_not_open;
}

int stateOf(const Player& player, const Value& stronghold) {
    if (starsAt(player, stronghold) > 0) return G_DEF::INSTANCE_OPSTATE_PASS;
    return closedBy(player, stronghold) ? G_DEF::INSTANCE_OPSTATE_LOCK : G_DEF::INSTANCE_OPSTATE_OPEN;
}

int attemptsLeft(const Player& player, const Value& stronghold) {
    const Value& type = DB::getTable("instancebaseprop").find("ID", stronghold["InstanceType"]);
    const int bought = Daily{"Attempts" + keyOf(stronghold)}.count(player) * type["BuyChalNum"].integer();
    return std::max(0, type["ChalNum"].integer() + bought - Daily{"Fights" + keyOf(stronghold)}.count(player));
}

void useAttempts(Player& player, const Value& stronghold, int times) {
    Daily{"Fights" + keyOf(stronghold)}.add(player, times);
}

}  // namespace localworld
