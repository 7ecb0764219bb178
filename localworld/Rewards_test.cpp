#include "localworld/Rewards.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "db/DB.h"
#include "localworld/Daily.h"
#include "localworld/Heroes.h"
#include "localworld/Prizes.h"
#include "localworld/Progress.h"
#include "localworld/Vip.h"
#include "messages/ErrCode.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace localworld;

namespace {

Player newcomer() {
    Player player(1, 1);
    player.set("Level", 1);
    return player;
}

/// Gives the row with all chances at 100 percent.
Value withoutChance(Value row) {
    for (int slot = 1; row.has(fmt::format("EncourageItem{}", slot)); ++slot)
        row.set(fmt::format("EncourageItem{}Rate", slot), 100);
    return row.set("HeroSoulRate", 100);
}

}  // namespace

TEST(Rewards, WhateverATablePromisesArrives) {
    const int errors = logs::errorCount();
    int given = 0;
    for (const auto& file : std::filesystem::directory_iterator("res/db"))
        for (const Value& row : DB::getTable(file.path().filename()))
            for (const Rewards& rewards : {prizesIn(row), dropsOf(withoutChance(row))})
                for (const Reward& reward : rewards) {
                    Player player = newcomer();
                    if (reward.kind == Kind::Exp) player.set("Level", 2);
                    const double before = owned(player, reward.kind, reward.id);
                    const Value told = grant(player, {reward}).EncInfo;
                    const std::string place =
                        fmt::format("{}, kind {}, id {}", file.path().filename().string(), int(reward.kind), reward.id);
                    ASSERT_FALSE(told.empty()) << place;
                    ++given;
                    if (reward.kind == Kind::Exp) continue;
                    const double now = owned(player, reward.kind, reward.id);
                    EXPECT_EQ(now - before, reward.kind == Kind::Hero ? 1 : reward.amount) << place;
                    EXPECT_EQ(told[0]["CurValue"].number(), now) << place;
                }
    EXPECT_GT(given, 1000);
    EXPECT_EQ(logs::errorCount(), errors);
}

TEST(Rewards, APriceIsPaidWholeOrNotAtAll) {
    Player player = newcomer();
    grant(player, {{Kind::Coin, 100}, {Kind::Item, 5, 20001}, {Kind::Souls, 9, 3}});
    const struct {
        Rewards price;
        int missing;
    } cases[] = {
        {{{Kind::Coin, 100}, {Kind::Gold, 1}}, errcode::gold_not_enough},
        {{{Kind::Item, 3, 20001}, {Kind::Item, 3, 20001}}, errcode::goods_not_enough},
        {{{Kind::Souls, 10, 3}}, errcode::hero_soul_not_enough},
        {{{Kind::Coin, -100}}, errcode::param_err},
        {{{Kind::Item, -1, 20002}}, errcode::param_err},
        {{{Kind::Coin, 60}, {Kind::Item, 5, 20001}}, 0},
        {{{Kind::Item, 1, 20001}}, errcode::goods_not_enough},
    };
    for (const auto& one : cases) EXPECT_EQ(take(player, one.price), one.missing);
    EXPECT_EQ(owned(player, Kind::Coin), 40);
    EXPECT_EQ(owned(player, Kind::Souls, 3), 9);
    EXPECT_TRUE(player.bag.empty());
}

TEST(Rewards, AHeroWhoIsOwnedTurnsIntoSoulsAndAPerfectOneLeavesThemToAnother) {
    Player player = newcomer();
    const auto outcome = [&](Kind kind) {
        const Value told = grant(player, {{kind, 1, 3}}).HeroPopInfo[0];
        return std::pair(told["PopType"].integer(), told["TargetHeroID"].integer());
    };
    EXPECT_EQ(outcome(Kind::Souls), std::pair(2, 0));
    EXPECT_EQ(outcome(Kind::Hero), std::pair(1, 0));
    EXPECT_EQ(outcome(Kind::Hero), std::pair(4, 0));
    EXPECT_EQ(player.souls.at(3), 1 + DB::getTable("heropubposprop").find("HeroID", 3)["NeedFriendsPoin"].integer());
    player.heroes.at(3).star = 5;
    EXPECT_EQ(outcome(Kind::Souls), std::pair(5, 4));
    EXPECT_EQ(player.souls.at(4), 1);
}

TEST(Rewards, ExperienceRaisesTeamAndHeroesAsFarAsItReaches) {
    const Table& levels = DB::getTable("heroupgradeprop");
    Player player = newcomer();
    grant(player, {{Kind::Hero, 1, 7}});
    const Progress before(player);
    grant(player, {{Kind::Exp, levels[16]["PlayerExp"].integer() + 5}});
    EXPECT_EQ(player["Level"].integer(), 16);
    EXPECT_EQ(player["Exp"].integer(), 5);
    EXPECT_EQ(before.teamUpInfo()["AUpgradeRuneExp"].integer(),
              levels[15]["RuneExp"].integer() + levels[16]["RuneExp"].integer());
    const Value learnt = grant(player, {{Kind::Exp, 100000000, 7}}).EncInfo;
    EXPECT_EQ(player.heroes.at(7).level, 16);  // no hero outgrows his team by fighting
    EXPECT_EQ(learnt[0]["Param1"].integer(), levels[17]["HeroExp"].integer() - 1);
    EXPECT_TRUE(grant(player, {{Kind::Exp, 80, 7}}).EncInfo.items().empty()) << "he can't learn any more";
    grant(player, {{Kind::Exp, 100000000}});
    EXPECT_EQ(player["Level"].integer(), levels.count());
    EXPECT_EQ(player["Exp"].integer(), 0);
}

TEST(Rewards, ABoxGivesByItsRates) {
    chance::seed(1);
    int whole = 0;
    constexpr int kBoxes = 4000, kHeroBox = 30100, kGiftBox = 30001;
    for (int count = 0; count < kBoxes; ++count) {
        const Rewards content = openBox(kHeroBox);
        ASSERT_EQ(content.size(), 1u);  // its rates are weights
        whole += content[0].kind == Kind::Hero;
    }
    EXPECT_NEAR(whole, kBoxes * (28 + 48 + 46) / (28.0 + 380 + 48 + 580 + 46 + 560), 60);
    EXPECT_EQ(openBox(kGiftBox).size(), 5u);
}

TEST(Vip, GrowsWithMoneyAndNotWithGems) {
    Player player = newcomer();
    grant(player, {{Kind::Gold, 10000000}});
    countPayment(player, 0);
    EXPECT_EQ(player["VipLevel"].integer(), 0);
    countPayment(player, DB::getTable("vipprop").find("ID", 3)["VipExp"].number());
    EXPECT_GE(player["VipLevel"].integer(), 3);
    EXPECT_EQ(vipRow(player)["ID"], player["VipLevel"]);
}

TEST(Daily, BeginsAgainAtItsHour) {
    constexpr Daily kAtSix{"Climbs", 6};
    Player player = newcomer();
    const auto waitFor = [](int hour) {
        while (timing::date().hour != hour) timing::turn(600);
    };
    waitFor(23);
    kAtSix.add(player, 2);
    waitFor(5);
    EXPECT_EQ(kAtSix.count(player), 2);
    waitFor(6);
    EXPECT_EQ(kAtSix.count(player), 0);
    kAtSix.add(player);
    EXPECT_EQ(kAtSix.count(player), 1);
    timing::follow();
}
