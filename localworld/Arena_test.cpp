#include "localworld/Arena.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Neighbours.h"
#include "localworld/Rewards.h"
#include "localworld/Veteran.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace localworld;

namespace {

class ArenaTest : public testing::Test {
protected:
    ArenaTest() {
        chance::seed(5);
        timing::turn(0);
        player_.set("Level", 1);
        makeVeteran(player_, 42);
        for (const char* money : {"Coin", "Gold"}) player_.set(money, 1e6);
    }
    ~ArenaTest() override { timing::follow(); }

    Value ask(int request, const Value& data = Value::object({})) {
        return findHandler(request)({request, data, world_}, player_);
    }
    Value open() { return ask(msgid_P_OPENRACE_REQ); }
    Value challenge(const Value& rival) {
        return ask(msgid_P_CHALLENGE_REQ, {{"Rank", rival["Rank"]}, {"ToPlayerID", rival["ID"]}});
    }
    ArenaLadder ladder() { return {world_, player_.zone()}; }
    void standAt(int rank) {
        ArenaLadder all = ladder();
        all.swap(all.rankOf(player_.id), rank);
    }
    /// Turns the clock to an hour of today, or of tomorrow when it is over.
    static void waitUntil(int hour) {
        const timing::Date now = timing::date();
        const int seconds = (hour - now.hour) * 3600 - now.minute * 60 - now.second;
        timing::turn(seconds > 0 ? seconds : seconds + 24 * 3600);
    }

    World world_;
    Player& player_ = world_.addPlayer(1);
};

}  // namespace

TEST_F(ArenaTest, RivalsAreDifferentPeopleOfTheRanksThatTheTableNames) {
    open();
    EXPECT_EQ(ladder().rankOf(player_.id), 1001);
    for (const int rank : {1, 2, 3, 4, 5, 8, 11, 40, 333, 1000, 1001}) {
        standAt(rank);
        for (const int message : {msgid_P_OPENRACE_REQ, msgid_P_OPRACEPLAYERRESET_REQ}) {
            const Value reply = ask(message);
            std::set<int> ranks;
            for (const Value& rival : reply["ChaPlayerLst"].items()) {
                EXPECT_TRUE(ranks.insert(rival["Rank"].integer()).second);
                EXPECT_NE(rival["ID"].integer(), player_.id);
                EXPECT_EQ(ladder().at(rival["Rank"].integer()), rival["ID"].integer());
                EXPECT_GT(rival["THeroLst"].size(), 0u);
                for (const Value& hero : rival["THeroLst"].items())
                    EXPECT_FALSE(DB::getTable("heroprop")[hero["HeroID"].integer()].isNothing());
            }
            EXPECT_EQ(ranks.size(), message == msgid_P_OPENRACE_REQ ? 3u : 4u) << "from rank " << rank;
        }
    }
}

TEST_F(ArenaTest, AWinnerTakesTheRankAndALoserRests) {
    const Value rivals = open()["ChaPlayerLst"];
    const double honour = player_["Feats"].number();
    const int rank = rivals[2]["Rank"].integer(), rival = rivals[2]["ID"].integer();
    const Value won = challenge(rivals[2]);
    ASSERT_EQ(won["BattleIf"][0]["BRet"].integer(), 0) << "a veteran beats somebody from below";
    EXPECT_EQ(ladder().rankOf(player_.id), rank);
    EXPECT_EQ(ladder().rankOf(rival), 1001);
    EXPECT_EQ(won["LeftCha"].integer(), 4);
    EXPECT_EQ(player_["Feats"].number(), honour + 50);

    // Somebody who can't win anything
    const int weak = player_.heroes.begin()->first;
    player_.heroes.clear();
    recruit(player_, weak);
    editLineup(player_, Formation::Normal).heroes = {{1, weak}};
    standAt(2);
    const Value top = open()["ChaPlayerLst"];
    const Value lost = challenge(top[2]);
    ASSERT_NE(lost["BattleIf"][0]["BRet"].integer(), 0);
    EXPECT_EQ(ladder().rankOf(player_.id), 2);
    EXPECT_EQ(player_["Feats"].number(), honour + 80);
    EXPECT_EQ(challenge(top[2])["ErrCode"].integer(), errcode::cd_not_enough);
    timing::turn(300);
    EXPECT_EQ(challenge(top[2])["ErrCode"].integer(), 0);

    const Value log = ask(msgid_P_GET_RACELOG_REQ)["LogIF"];
    ASSERT_EQ(log.size(), 3u);
    EXPECT_EQ(log[0]["BlogIF"]["AftRank"].integer(), rank);
    const Value again = ask(msgid_P_REPLAY_REQ, {{"LogIdx", log[0]["BlogIF"]["Idx"]}});
    EXPECT_EQ(again["BattleIf"], won["BattleIf"]);
    EXPECT_FALSE(again.has("EncInfo")) << "a replay pays nothing";
}

TEST_F(ArenaTest, TheirPowerTellsWhichRivalsThePlayerCanBeat) {
    Player& beginner = world_.addPlayer(2);
    beginner.set("Level", 1);
    makeVeteran(beginner, 20);
    const Team own = teamOf(beginner, Formation::Normal);
    std::map<bool, std::vector<bool>> won;  // against weaker and against stronger ones
    for (const Neighbour& rival : neighbours(world_)) {
        const double part = static_cast<double>(rival.power) / own.power;
        if (std::abs(part - 1) > 0.1 && std::abs(part - 1) < 0.3)
            won[part > 1].push_back(decide(own, {rival.team()}, 7).won);
    }
    for (const auto& [isStronger, fights] : won) {
        const double part = static_cast<double>(std::ranges::count(fights, true)) / static_cast<double>(fights.size());
        EXPECT_NEAR(part, isStronger ? 0 : 1, 0.1);
    }
    EXPECT_EQ(won.size(), 2u);
}

TEST_F(ArenaTest, OnlyWhoWasOfferedCanBeChallengedWhereHeStood) {
    const Value rival = open()["ChaPlayerLst"][0];
    const int rank = rival["Rank"].integer();
    EXPECT_EQ(challenge({{"Rank", 1}, {"ID", ladder().at(1)}})["ErrCode"].integer(), errcode::param_err);
    EXPECT_EQ(challenge({{"Rank", 1001}, {"ID", player_.id}})["ErrCode"].integer(), errcode::param_err);
    ArenaLadder all = ladder();
    all.swap(rank, rank - 1);
    const int left = arenaFightsLeft(player_);
    EXPECT_EQ(challenge(rival)["bNeedReset"].integer(), 1);
    EXPECT_EQ(arenaFightsLeft(player_), left);
}

TEST_F(ArenaTest, EachNightPaysOnceForTheRankOfThatHour) {
    waitUntil(21);  // so that the hour at which the test runs doesn't matter
    open();
    standAt(7);
    waitUntil(20);
    player_.set("ArenaNextAttack", Value());  // nobody takes his rank
    EXPECT_EQ(open()["YEncNum"].integer(), 0);
    waitUntil(21);
    const double diamonds = player_["Gold"].number();
    const Value reply = open();
    EXPECT_EQ(reply["YRank"].integer(), 7);
    EXPECT_EQ(player_["Gold"].number(), diamonds + 8000);
    EXPECT_EQ(open()["YEncNum"].integer(), 0);
    EXPECT_EQ(player_["Gold"].number(), diamonds + 8000);

    constexpr double kDay = 24 * 3600;
    const struct {
        const char* what;
        double passed;
        int nights;
    } visits[] = {{"the clock was set back", -kDay, 0},
                  {"and put right", kDay, 0},
                  {"three nights away", 3 * kDay, 3},
                  {"the clock leaps by years", 3000 * kDay, 100},
                  {"and is put right", -3000 * kDay, 0}};
    for (const auto& visit : visits) {
        SCOPED_TRACE(visit.what);
        const double before = player_["Gold"].number();
        timing::turn(visit.passed);
        player_.set("ArenaNextAttack", Value());
        open();
        EXPECT_EQ(player_["Gold"].number(), before + 8000 * visit.nights);
    }
}

TEST_F(ArenaTest, TheBestRankIsTheBestOneReached) {
    open();
    standAt(7);
    standAt(40);  // before he has looked
    EXPECT_EQ(open()["PassHightSort"].integer(), 7);
}

TEST_F(ArenaTest, AttemptsAndWorshipCostWhatTheTablesSayAndHaveTheirLimits) {
    open();
    player_.set("VipLevel", 4);
    for (const int price : {10, 50}) {
        const double before = player_["Gold"].number();
        EXPECT_EQ(ask(msgid_P_BUY_CHLG_REQ)["ErrCode"].integer(), 0);
        EXPECT_EQ(player_["Gold"].number(), before - price);
    }
    EXPECT_EQ(ask(msgid_P_BUY_CHLG_REQ)["ErrCode"].integer(), errcode::buy_race_chlg_num_reach_limit);
    EXPECT_EQ(arenaFightsLeft(player_), 15);

    EXPECT_EQ(ask(msgid_P_WORSHIP_REQ, {{"Rank", 2}})["ErrCode"].integer(), errcode::vip_level_not_enough);
    player_.set("VipLevel", 12);
    const double points = player_["SkillP"].number();
    EXPECT_EQ(ask(msgid_P_WORSHIP_REQ, {{"Rank", 1}})["ErrCode"].integer(), 0);
    EXPECT_EQ(ask(msgid_P_WORSHIP_REQ, {{"Rank", 1}})["ErrCode"].integer(), errcode::race_have_worship);
    EXPECT_EQ(player_["SkillP"].number(), points + 900);
    EXPECT_EQ(open()["WorshipN"].integer(), 1);
    player_.set("VipLevel", 0);
    world_.hasVips = false;
    EXPECT_EQ(ask(msgid_P_WORSHIP_REQ, {{"Rank", 2}})["ErrCode"].integer(), 0);
}

TEST_F(ArenaTest, AnOldWorldsLadderIsSortedOnceAndPlayersKeepTheirRanks) {
    Value::List saved;  // as earlier versions kept it, the weakest on top, and the player on rank 5
    for (const Neighbour& neighbour : neighbours(world_)) saved.emplace(saved.begin(), neighbour.id);
    saved.emplace(saved.begin() + 4, player_.id);
    const std::string zone = std::to_string(player_.zone());
    world_.setShared("ArenaLadder" + zone, Value(saved));

    EXPECT_EQ(ladder().rankOf(player_.id), 5);
    EXPECT_EQ(ladder().size(), static_cast<int>(saved.size()));
    EXPECT_EQ(ladder().at(1), neighbours(world_).front().id);
    EXPECT_EQ(ladder().at(6), neighbours(world_)[4].id) << "behind the player";
    ladder().swap(1, 9);
    EXPECT_EQ(ladder().at(9), neighbours(world_).front().id) << "whoever has won his rank since then keeps it";
}
