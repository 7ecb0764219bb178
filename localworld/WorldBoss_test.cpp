#include "localworld/WorldBoss.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Handlers.h"
#include "localworld/Rewards.h"
#include "localworld/Veteran.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr int kFirst = 20001, kHidden = 22001;

class WorldBossTest : public testing::Test {
protected:
    WorldBossTest() {
        chance::seed(5);
        timing::turn(0);
        player_.set("Level", 1);
        makeVeteran(player_, 30);
    }
    ~WorldBossTest() override { timing::follow(); }

    Value ask(int request, const Value& data = Value::object({})) {
        return findHandler(request)({request, data, world_}, player_);
    }
    /// Turns the clock to a time of today, or of tomorrow when it is over.
    static void waitUntil(int hour, int minute) {
        const timing::Date now = timing::date();
        const int seconds = (hour - now.hour) * 3600 + (minute - now.minute) * 60 - now.second;
        timing::turn(seconds > 0 ? seconds : seconds + 24 * 3600);
    }
    BossWar war() { return {world_, 1}; }

    World world_;
    Player& player_ = world_.addPlayer(1);
};

}  // namespace

TEST_F(WorldBossTest, TheBossComesAndLeavesAtTheHoursOfItsTable) {
    struct {
        int hour, minute, comesIn;
    } const cases[] = {{11, 30, 3600}, {12, 29, 60},       {12, 31, 0}, {13, 1, 8 * 3600 + 29 * 60},
                       {21, 31, 0},    {22, 30, 14 * 3600}};
    for (const auto& [hour, minute, comesIn] : cases) {
        waitUntil(hour, minute);
        player_.set("BossFell", nullptr);
        const Value lobby = ask(msgid_P_OPBSMAP_REQ);
        EXPECT_NEAR(lobby["LastCDTime"].integer(), comesIn, 1) << hour << ":" << minute;
        EXPECT_EQ(lobby["BossID"].integer(), kFirst);
        EXPECT_EQ(lobby["BossHpPercent"].integer(), 100);
        EXPECT_EQ(ask(msgid_P_OPBSWAR_REQ)["IsInWar"].integer(), comesIn == 0 ? 0 : 1) << hour << ":" << minute;
        world_.setShared("BossWar1", nullptr);
    }
}

TEST_F(WorldBossTest, ThePlayerIsPaidForWhatTheBossLosesAndWaitsWhenHisTeamHasFallen) {
    war().begin();
    ask(msgid_P_OPBSMAP_REQ);
    Lineup& lineup = editLineup(player_, Formation::Normal);
    lineup = {.heroes = {*lineup.heroes.begin()}};  // a whole team with runes might stand until the end
    const double coins = player_["Coin"].number(), souls = owned(player_, Kind::BossCoin);
    const Value fight = ask(msgid_P_OPBSWAR_REQ);
    const int damage = fight["OnceCutHp"].integer();
    EXPECT_GT(damage, 0);
    EXPECT_EQ(war().life(), war().most() - damage);
    EXPECT_EQ(fight["BossHp"].integer(), war().life());
    EXPECT_EQ(fight["PlayerRank"].integer(), 1);
    EXPECT_EQ(fight["EncInfo"][0]["Param1"].number(), player_["Coin"].number() - coins);
    EXPECT_EQ(fight["EncInfo"][1]["Param1"].number(), owned(player_, Kind::BossCoin) - souls);
    ASSERT_EQ(fight["BattleIf"][0]["BRet"].integer(), 1);

    // He watches the fight for a while before his wait begins.
    timing::turn(300);
    EXPECT_EQ(ask(msgid_P_OPBSWAR_REQ)["ErrCode"].integer(), errcode::war_not_revive);
    ask(msgid_P_OPBSWAREND_REQ);
    timing::turn(20);
    ask(msgid_P_OPBSWAREND_REQ);  // a second report doesn't begin it anew
    EXPECT_NEAR(ask(msgid_P_OPBSMAP_REQ)["FailCD"].integer(), 40, 1);
    EXPECT_EQ(ask(msgid_P_OPBSWAR_REQ)["ErrCode"].integer(), errcode::war_not_revive);

    player_.set("Gold", 15);
    EXPECT_EQ(ask(msgid_P_OPINSTANTLYRESURGENCE_REQ)["CurGold"].integer(), 5);
    EXPECT_EQ(ask(msgid_P_OPINSTANTLYRESURGENCE_REQ)["ErrCode"].integer(), errcode::clr_cd_zero);
    EXPECT_EQ(ask(msgid_P_OPBSWAR_REQ)["IsInWar"].integer(), 0);
    EXPECT_EQ(ask(msgid_P_OPINSTANTLYRESURGENCE_REQ)["ErrCode"].integer(), errcode::gold_not_enough);
    timing::turn(3600 + 61);
    EXPECT_EQ(ask(msgid_P_OPBSMAP_REQ)["FailCD"].integer(), 0);
}

TEST_F(WorldBossTest, TheLastBlowBringsPrizesAndAMinuteLaterTheHiddenBoss) {
    war().begin();
    ask(msgid_P_OPBSMAP_REQ);
    const int most = war().most(), tenth = most / 10;
    war().strike(910001, "Brave Teapot", 4 * tenth);
    war().strike(player_.id, "Mo", tenth);
    war().strike(player_.id, "Mo", 1e9);  // never more than he has
    const Value rank = ask(msgid_P_OPBSSUPPORT_REQ);
    EXPECT_EQ(rank["BpSupport"][0]["GetHP"].integer(), most - 4 * tenth);
    EXPECT_EQ(rank["CutLastHP"].integer(), most - 4 * tenth);
    EXPECT_EQ(player_["MailLst"].size(), 2u);
    EXPECT_EQ(player_["MailLst"][1]["EncResID1Param1"].integer(), 1000);

    // Whoever waits in the lobby sees his boss fall. A moment later he sees the next one coming.
    const Value refused = ask(msgid_P_OPBSWAR_REQ);
    EXPECT_EQ(refused["BossID"].integer(), kFirst);
    EXPECT_EQ(refused["BossHp"].integer(), 0);
    for (int look = 0; look < 2; ++look) {
        const Value fall = ask(msgid_P_OPBSMAP_REQ);
        EXPECT_EQ(fall["BossID"].integer(), kFirst);
        EXPECT_EQ(fall["BossHp"].integer(), 0);
        EXPECT_EQ(fall["PlayerCut"].integer(), most - 4 * tenth);
    }
    timing::turn(4);
    const Value lobby = ask(msgid_P_OPBSMAP_REQ);
    EXPECT_EQ(lobby["BossID"].integer(), kHidden);
    EXPECT_EQ(lobby["BossHpPercent"].integer(), 100);
    EXPECT_NEAR(lobby["LastCDTime"].integer(), 56, 1);
    EXPECT_EQ(lobby["PlayerCut"].integer(), 0);
    timing::turn(61);
    EXPECT_EQ(ask(msgid_P_OPBSWAR_REQ)["BossID"].integer(), kHidden);

    war().strike(910001, "Brave Teapot", 1e9);
    EXPECT_EQ(ask(msgid_P_OPBSWAR_REQ)["BossID"].integer(), kHidden);
    EXPECT_EQ(ask(msgid_P_OPBSMAP_REQ)["BossHp"].integer(), 0);
    timing::turn(4);
    EXPECT_EQ(ask(msgid_P_OPBSMAP_REQ)["BossID"].integer(), kFirst);
    EXPECT_GT(war().comesIn(), 3600);
}

TEST_F(WorldBossTest, WhoHasStruckHimHearsThatHeGotAway) {
    war().begin();
    war().strike(player_.id, "Mo", 100);
    timing::turn(3600);
    for (int look = 0; look < 2; ++look) {
        EXPECT_GT(war().comesIn(), 0);
        EXPECT_EQ(player_["MailLst"].size(), 1u);
    }
}

TEST_F(WorldBossTest, HeIsAMatchForEverybodysTeamAndSoAreTheNeighboursWhoStrikeHim) {
    for (const int level : {20, 40, 60}) {
        SCOPED_TRACE(level);
        makeVeteran(player_, level);
        war().begin();
        constexpr int kFights = 10;
        double share = 0;
        for (int i = 0; i < kFights; ++i)
            share += 100.0 * war().fight(teamOf(player_, Formation::Normal)).damage / war().most() / kFights;
        EXPECT_GT(share, 1.5);
        EXPECT_LT(share, 6);

        int strikes = 0;
        for (; war().boss() == kFirst && strikes < 1000; ++strikes) {
            const Neighbour& one = war().anyRaider();
            war().strike(one.id, one.name, war().fight(one.team()).damage);
        }
        EXPECT_GT(strikes, 30) << "they don't need the player";
        EXPECT_LT(strikes, 200) << "they are no help";
        constexpr int kHalfAWar = 75, kStrongest = 60;  // for the strongest he stays longer
        if (level < kStrongest) EXPECT_LT(strikes, kHalfAWar) << "no time is left for the hidden boss";
    }
}

TEST_F(WorldBossTest, InTheMiddleOfAnOldWorldsWarHeBecomesAMatchForThePlayers) {
    war().begin();
    const int most = war().most();
    world_.setShared("BossWar1", Value(world_.shared("BossWar1")).set("Power", nullptr).set("Life", 4000000));
    EXPECT_EQ(war().most(), most);
    EXPECT_EQ(war().life(), most);
}

TEST_F(WorldBossTest, TheShopSellsEachPlaceOnce) {
    player_.set("BossCoin", 1000);
    const Value shop = ask(msgid_P_OPBSSP_REQ);
    EXPECT_EQ(shop["GridNum"].integer(), 10);
    const Value grid = shop["GridInfo"][9];
    EXPECT_EQ(grid["MainType"].integer(), 2);
    const Value bought = ask(msgid_P_OPBSSPBUY_REQ, {{"GridID", 10}});
    EXPECT_EQ(bought["Result"].integer(), 0);
    EXPECT_EQ(bought["PlayerBossCoin"].integer(), 1000 - grid["BossCoin"].integer());
    EXPECT_EQ(ask(msgid_P_OPBSSPBUY_REQ, {{"GridID", 10}})["Result"].integer(), 2);
    for (const int number : {0, 11, -1})
        EXPECT_NE(ask(msgid_P_OPBSSPBUY_REQ, {{"GridID", number}})["ErrCode"].integer(), 0);
    const Value fresh = ask(msgid_P_OPBSSPREFRESH_REQ);
    EXPECT_EQ(fresh["BossCoin"].integer(), bought["PlayerBossCoin"].integer() - 50);
    EXPECT_EQ(fresh["RefreshCoin"].integer(), 120);
    player_.set("BossCoin", 1);
    EXPECT_EQ(ask(msgid_P_OPBSSPBUY_REQ, {{"GridID", 1}})["Result"].integer(), 3);
    EXPECT_EQ(ask(msgid_P_OPBSSPREFRESH_REQ)["ErrCode"].integer(), errcode::bosscoin_not_enough);
    EXPECT_EQ(owned(player_, Kind::BossCoin), 1);
}
