// The arena: who stands where, whom a player may challenge, and what his rank earns him. Fights stand in
// ArenaFights.cpp.
#include "localworld/Arena.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Prizes.h"
#include "localworld/Tasks.h"
#include "localworld/Vip.h"
#include "messages/Constants.h"

#include <algorithm>

namespace localworld {

namespace {

constexpr int kRivals = 3, kOtherRivals = 4;  // at the first look, and after the player asked for others
constexpr int kPlacesToWorship = 3, kShownRanks = 50;
constexpr double kBetweenAttacks = 3600;  // seconds
constexpr const char* kNextAttack = "ArenaNextAttack";

const Value& rules() {
    return DB::getTable("racechallengenum")[1];
}

/// Who may be challenged from a rank: one from each range of its row, and then anybody else from these ranges.
std::vector<int> rivalRanks(const ArenaLadder& ladder, int own, int count) {
    const Value& row = rankRow("racerivalprop", own, "MyRankMin", "MyRankMax");
    std::vector<int> chosen, others;
    for (const char* range : {"1stRank", "2stRank", "3stRank"}) {
        std::vector<int> ranks;
        const int last = std::min(row[std::string(range) + "Max"].integer(), ladder.size());
        for (int rank = std::max(row[std::string(range) + "Min"].integer(), 1); rank <= last; ++rank)
            if (rank != own && std::ranges::find(chosen, rank) == chosen.end()) ranks.push_back(rank);
        if (ranks.empty()) continue;
        const auto one = ranks.begin() + chance::between(0, static_cast<int>(ranks.size()) - 1);
        chosen.push_back(*one);
        ranks.erase(one);
        others.insert(others.end(), ranks.begin(), ranks.end());
    }
    while (static_cast<int>(chosen.size()) < count && !others.empty()) {
        const auto one = others.begin() + chance::between(0, static_cast<int>(others.size()) - 1);
        if (std::ranges::find(chosen, *one) == chosen.end()) chosen.push_back(*one);
        others.erase(one);
    }
    std::ranges::sort(chosen, std::greater{});
    return chosen;
}

/// Sets the rivals in a reply, and remembers them: nobody else can be challenged.
void offerRivals(Value& reply, World& world, const ArenaLadder& ladder, Player& player, int count) {
    Value told = Value::list(), offered = Value::list();
    for (const int rank : rivalRanks(ladder, ladder.rankOf(player.id), count)) {
        told.push(arenaPlayer(world, ladder.at(rank), rank));
        offered.push({{"Rank", rank}, {"ID", ladder.at(rank)}});
    }
    player.set("ArenaRivals", offered);
    reply.set("ChaNum", told.size()).set("ChaPlayerLst", told);
}

/// Pays for each night since the player's last visit, by the rank that he had then.
void payForTheNights(Value& reply, Player& player) {
    std::map<std::pair<Kind, int>, int> earned;
    int last = 0;
    for (const Value& rank : ListCell(player[ArenaLadder::kNightRanks])) {
        last = rank.integer();
        for (const Reward& prize : prizesIn(rankRow("racerankenc", last)))
            earned[{prize.kind, prize.id}] += prize.amount;
    }
    Rewards prizes;
    for (const auto& [what, amount] : earned) prizes.push_back({what.first, amount, what.second});
    const Value gained = grant(player, prizes).EncInfo;
    player.set(ArenaLadder::kNightRanks, Value());
    reply.set("YRank", last).set("YEncNum", gained.size()).set("YEncIF", gained);
}

int purchasesAllowed(const Player& player) {
    return vipRow(player)["BuyRaceChalNum"].integer();
}
int purchasesLeft(const Player& player) {
    return std::max(0, purchasesAllowed(player) - kArenaPurchases.count(player));
}

std::string worshipOf(int place) {
    return "Worship" + std::to_string(place);
}
bool hasWorshipped(const Player& player, int place) {
    return Daily{worshipOf(place)}.count(player) > 0;
}
int worshipMarks(const Player& player) {
    int marks = 0;
    for (int place = 1; place <= kPlacesToWorship; ++place)
        if (hasWorshipped(player, place)) marks |= 1 << (place - 1);
    return marks;
}
bool mayWorship(const Player& player, int place) {
    if (place == kPlacesToWorship) return true;
    return vipRow(player)[place == 1 ? "RaceWorship2" : "RaceWorship1"].truth();
}

/// Now and then somebody from below has challenged the player while he was away.
void beAttacked(World& world, ArenaLadder& ladder, Player& player) {
    const double now = timing::calendar();
    const bool known = !player[kNextAttack].isNothing();
    const bool due = known && player[kNextAttack].number() <= now;
    if (due) arenaAttack(world, ladder, player);
    if (due || !known) player.set(kNextAttack, now + kBetweenAttacks * (1 + 2 * chance::share()));
}

}  // namespace

const Value& rankRow(const char* table, int rank, const char* from, const char* to) {
    return DB::getTable(table).find([&](const Value& row) {
        const int last = row[to].integer();
        return rank >= row[from].integer() && (rank <= last || last == 0);
    });
}

int arenaFightsLeft(const Player& player) {
    const int bought = kArenaPurchases.count(player) * rules()["ChlgNumPerBuy"].integer();
    return std::max(0, rules()["MaxChallengeNumPerDay"].integer() + bought - kArenaFights.count(player));
}

ANSWER(msgid_P_OPENRACE_REQ) {
    World& world = request.world;
    ArenaLadder ladder(world, player.zone());
    ladder.join(player.id);
    ladder.stir();
    beAttacked(world, ladder, player);

    const int rank = ladder.rankOf(player.id);
    Value reply{{"Rank", rank},
                {"PassHightSort", player[ArenaLadder::kBestRank]},
                {"CanChaNum", arenaFightsLeft(player)},
                {"CanBuyNum", purchasesLeft(player)},
                {"BuyNum", kArenaPurchases.count(player)},
                {"FailCD", secondsUntil(player[kArenaRest].number())},
                {"Power", powerOf(player)},
                {"Myself", arenaPlayer(world, player.id, rank)},
                {"WorshipN", worshipMarks(player)}};
    offerRivals(reply, world, ladder, player, kRivals);
    Value best3 = Value::list();
    for (int place = 1; place <= kPlacesToWorship; ++place) best3.push(arenaPlayer(world, ladder.at(place), place));
    payForTheNights(reply, player);
    return reply.set("Top3If", best3).set("SkillP", player["SkillP"]);
}

ANSWER(msgid_P_OPRACEPLAYERRESET_REQ) {
    const ArenaLadder ladder(request.world, player.zone());
    if (ladder.rankOf(player.id) == 0) return refusal(errcode::race_not_open);
    Value reply = Value::object({});
    offerRivals(reply, request.world, ladder, player, kOtherRivals);
    return reply;
}

ANSWER(msgid_P_TOPRANK_REQ) {
    const ArenaLadder ladder(request.world, player.zone());
    Value ranking = Value::list();
    for (int rank = 1; rank <= std::min(kShownRanks, ladder.size()); ++rank)
        ranking.push(arenaPlayer(request.world, ladder.at(rank), rank));
    return {{"RankIF", ranking}};
}

ANSWER(msgid_P_BUY_CHLG_REQ) {
    if (purchasesLeft(player) == 0) return refusal(errcode::buy_race_chlg_num_reach_limit);
    const int price = ListCell(rules()["BuyCostGold"]).afterCount(kArenaPurchases.count(player)).integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    kArenaPurchases.add(player);
    did(player, G_DEF::ETT_RaceBuyChl);
    return {{"LeftCha", arenaFightsLeft(player)},
            {"LeftBuy", purchasesLeft(player)},
            {"BuyNum", kArenaPurchases.count(player)},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]}};
}

/// The client shows one second less than there really is, and the price of that. Whoever has no fights left today has
/// nothing to wait for.
ANSWER(msgid_P_CLR_RACE_CD_REQ) {
    if (arenaFightsLeft(player) == 0) return refusal(errcode::chal_use_out);
    const int left = secondsUntil(player[kArenaRest].number()) - 1;
    if (left < 0) return refusal(errcode::clr_cd_zero);
    const Table& prices = DB::getTable("clrcdprop");
    const Value& band = prices.find([&](const Value& row) { return left <= row["MaxSecond"].integer(); });
    const int price = (band.isNothing() ? prices[prices.count()] : band)["NeedGold"].integer();
    if (const int missing = take(player, {{Kind::Gold, price}})) return refusal(missing);
    player.set(kArenaRest, 0);
    return {{"ClrGold", price}, {"CurCoin", player["Coin"]}, {"CurGold", player["Gold"]}};
}

ANSWER(msgid_P_WORSHIP_REQ) {
    const int place = request["Rank"].integer();
    if (place < 1 || place > kPlacesToWorship) return refusal(errcode::param_err);
    if (request.world.hasVips && !mayWorship(player, place)) return refusal(errcode::vip_level_not_enough);
    if (hasWorshipped(player, place)) return refusal(errcode::race_have_worship);
    const Value& row = DB::getTable("worshipprop")[1];
    const std::string columns = "Rank" + std::to_string(place);
    const int coins = row[columns + "Coin"].integer();
    const Reward price = coins ? Reward{Kind::Coin, coins} : Reward{Kind::Gold, row[columns + "Gold"].integer()};
    if (const int missing = take(player, {price})) return refusal(missing);
    Daily{worshipOf(place)}.add(player);
    did(player, G_DEF::ETT_RaceWorship);
    const Value gained = grant(player, {{Kind::SkillP, row[columns + "EncSkillP"].integer()}}).EncInfo;
    return {{"Rank", place},
            {"EncNum", gained.size()},
            {"EncIF", gained},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]}};
}

/// Whether the city marks the arena: the player can fight there, after so many seconds.
ANSWER(msgid_P_TOCHLG_PROMPT_REQ) {
    return {{"IsPrompt", arenaFightsLeft(player) > 0 ? 1 : 0}, {"FailCD", secondsUntil(player[kArenaRest].number())}};
}

}  // namespace localworld
