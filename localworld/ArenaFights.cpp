// Fights in the arena, and the log in which each player finds his last ones.
#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Arena.h"
#include "localworld/Handlers.h"
#include "localworld/Progress.h"
#include "localworld/Rewards.h"
#include "localworld/Tasks.h"
#include "messages/Constants.h"

namespace localworld {

namespace {

constexpr int kMostEntries = 10, kAttackersFrom = 20;  // an attacker stands at most so many ranks below
constexpr int kLongestAgo = 3000;                      // seconds since an attack, at most
constexpr const char* kLog = "ArenaLog";

std::uint32_t seed() {
    return static_cast<std::uint32_t>(chance::between(1, 1 << 30));
}

/// What a fight came to for the ladder: the challenger takes the rank of whom he has beaten, if that one is better.
struct Outcome {
    int challenger = 0;
    bool won = false;  // by the challenger
    int before = 0, after = 0;
};

Outcome settle(ArenaLadder& ladder, int challenger, int defender, bool won) {
    const int before = ladder.rankOf(challenger), aim = ladder.rankOf(defender);
    const bool rises = won && aim < before;
    if (rises) ladder.swap(before, aim);
    return {challenger, won, before, rises ? aim : before};
}

/// Writes a fight into the player's log. The oldest entries make room.
void write(Player& player, const std::string& other, const Outcome& outcome, const Rewards& pay, const Fight& fight,
           double at) {
    const auto paid = [&](Kind kind) {
        for (const Reward& reward : pay)
            if (reward.kind == kind) return reward.amount;
        return 0;
    };
    Value::List log = player[kLog].items();
    if (log.size() >= kMostEntries) log.erase(log.begin());
    log.push_back({{"At", at},
                   {"EName", other},
                   {"Record", fight.record.json()},
                   {"BlogIF",
                    {{"Idx", player.add("ArenaLogIdx", 1)},
                     {"ChallID", outcome.challenger},
                     {"Result", outcome.won ? 0 : 1},
                     {"BefRank", outcome.before},
                     {"AftRank", outcome.after},
                     {"SkillNum", paid(Kind::SkillP)},
                     {"CoinNum", paid(Kind::Coin)},
                     {"FeatsNum", paid(Kind::Feats)}}}});
    player.set(kLog, Value(std::move(log)));
}

/// A fight pays by the rank from which it was fought, also when it is lost.
Rewards payFor(int rank, bool won) {
    const Value& row = rankRow("racechallengeenc", rank);
    const std::string how = won ? "Succ" : "Failed";
    const auto between = [&](const std::string& what) {
        return chance::between(row[how + what + "Min"].integer(), row[how + what + "Max"].integer());
    };
    return {
        {Kind::Coin, between("Coin")}, {Kind::SkillP, between("SkillP")}, {Kind::Feats, row[how + "Feats"].integer()}};
}

/// Says why the player can't fight; 0 when he can.
int hinders(const Player& player) {
    if (secondsUntil(player[kArenaRest].number()) > 0) return errcode::cd_not_enough;
    return arenaFightsLeft(player) > 0 ? 0 : errcode::chal_use_out;
}

/// The rank that a rival had when he was offered to the player; 0 when he wasn't offered.
int offeredRank(const Player& player, int rival) {
    for (const Value& offer : player["ArenaRivals"].items())
        if (offer["ID"].integer() == rival) return offer["Rank"].integer();
    return 0;
}

const Value* findEntry(const Player& player, int idx) {
    for (const Value& entry : player[kLog].items())
        if (entry["BlogIF"]["Idx"].integer() == idx) return &entry;
    return nullptr;
}

}  // namespace

void arenaAttack(World& world, ArenaLadder& ladder, Player& player) {
    const int rank = ladder.rankOf(player.id);
    const int attacker = ladder.at(rank + chance::between(1, kAttackersFrom));
    if (attacker == 0 || world.players.contains(attacker)) return;
    const Team foes = arenaTeam(world, attacker);
    const Fight fight = decide(teamOf(player, Formation::Normal), {foes}, seed());
    const Outcome outcome = settle(ladder, attacker, player.id, !fight.won);
    write(player, foes.name, outcome, {}, fight, timing::calendar() - chance::between(60, kLongestAgo));
}

ANSWER(msgid_P_OPRACE_CHALLENGEBUTTON_REQ) {
    const ArenaLadder ladder(request.world, player.zone());
    const int rival = request["ToPlayerID"].integer(), rank = offeredRank(player, rival);
    if (rank == 0) return refusal(errcode::param_err);
    if (const int reason = hinders(player)) return refusal(reason);
    return {{"bNeedReset", ladder.at(rank) == rival ? 0 : 1}};
}

ANSWER(msgid_P_CHALLENGE_REQ) {
    ArenaLadder ladder(request.world, player.zone());
    const int rival = request["ToPlayerID"].integer(), rank = offeredRank(player, rival);
    if (rank == 0) return refusal(errcode::param_err);
    if (const int reason = hinders(player)) return refusal(reason);
    if (ladder.at(rank) != rival) return {{"bNeedReset", 1}, {"LeftCha", arenaFightsLeft(player)}};

    const Team foes = arenaTeam(request.world, rival);
    const Fight fight = decide(teamOf(player, Formation::Normal), {foes}, seed());
    const Outcome outcome = settle(ladder, player.id, rival, fight.won);
    const Rewards pay = payFor(outcome.before, fight.won);
    kArenaFights.add(player);
    did(player, G_DEF::ETT_Race);
    did(player, G_DEF::ETT_RaceDay);
    if (fight.won) {
        did(player, G_DEF::ETT_RaceSucc);
        player.add("ArenaWins", 1);
    } else {
        player.set(kArenaRest, timing::calendar() + DB::getTable("racechallengenum")[1]["ChlgFailCD"].number());
    }
    write(player, foes.name, outcome, pay, fight, timing::calendar());
    if (const auto other = request.world.players.find(rival); other != request.world.players.end())
        write(other->second, player["DispName"].text(), outcome, {}, fight, timing::calendar());

    const Progress before(player);
    Value reply = fight.record;
    const Value gained = grant(player, pay).EncInfo;
    before.settle(reply, Formation::Normal, fight.fallen);
    return reply.set("bNeedReset", 0)
        .set("LeftCha", arenaFightsLeft(player))
        .set("Rank", outcome.after)
        .set("EncInfo", gained);
}

ANSWER(msgid_P_GET_RACELOG_REQ) {
    Value log = Value::list();
    for (const Value& entry : player[kLog].items())
        log.push({{"DiffTime", std::max(0, static_cast<int>(timing::calendar() - entry["At"].number()))},
                  {"EName", entry["EName"]},
                  {"BlogIF", entry["BlogIF"]}});
    return {{"LogIF", log}};
}

ANSWER(msgid_P_REPLAY_REQ) {
    const Value* entry = findEntry(player, request["LogIdx"].integer());
    if (!entry) return refusal(errcode::Battle_Log_not_exist);
    Value reply = Value::parse((*entry)["Record"].text()).value_or(Value());
    return reply.set("bNeedReset", 0).set("LeftCha", arenaFightsLeft(player));
}

}  // namespace localworld
