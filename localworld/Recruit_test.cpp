#include "base/Chance.h"
#include "base/Clock.h"
#include "db/DB.h"
#include "localworld/Dots.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Pub.h"
#include "localworld/Rewards.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace localworld;

namespace {

class RecruitTest : public testing::Test {
protected:
    RecruitTest() {
        chance::seed(5);
        timing::turn(0);
        enrich(player_);
    }
    ~RecruitTest() override { timing::follow(); }

    static void enrich(Player& player) {
        player.set("Level", 1);
        for (const char* money : {"Coin", "Gold"}) player.set(money, 1e12);
    }
    Value ask(int request, const Value& data) { return findHandler(request)({request, data, world_}, player_); }
    Value draw(int package, bool ten = false) {
        return ask(msgid_P_USEPACKAGE_REQ, {{"PackageID", package}, {"UseType", ten ? 1 : 0}});
    }
    Value gather(int hero, bool grand) {
        return ask(msgid_P_PLEASEH_REQ, {{"HeroID", hero}, {"SoulType", grand ? 1 : 0}});
    }

    World world_;
    Player player_{1, 1};
};

}  // namespace

TEST_F(RecruitTest, TheAltarIsMarkedWhileADrawIsFree) {
    const auto marked = [this] {
        goOnAfter({msgid_P_OPPACKAGE_REQ, {}, world_}, player_);
        return player_["Dots"][std::to_string(static_cast<int>(Dot::Draws))].truth();
    };
    EXPECT_TRUE(marked());
    draw(1);
    EXPECT_TRUE(marked());
    draw(2);
    EXPECT_FALSE(marked());
    timing::turn(600);
    EXPECT_TRUE(marked());
}

TEST_F(RecruitTest, TheFirstDrawIsFreeAndBringsTheHeroOfItsChest) {
    const struct {
        int package, hero;
        const char* money;
        double wait;
    } chests[] = {{1, 3, "Coin", 600}, {2, 2, "Gold", 172800}};
    for (const auto& chest : chests) {
        const Value first = draw(chest.package);
        EXPECT_EQ(first["HeroPopInfo"][0]["SrcHeroID"].integer(), chest.hero);
        EXPECT_EQ(first["GFreeTime"].number(), chest.wait);
        EXPECT_EQ(player_[chest.money].number(), 1e12);
        draw(chest.package);
        EXPECT_LT(player_[chest.money].number(), 1e12);
        timing::turn(chest.wait);
        const double before = player_[chest.money].number();
        EXPECT_EQ(draw(chest.package)["GFreeTime"].number(), chest.wait);
        EXPECT_EQ(player_[chest.money].number(), before);
    }
}

TEST_F(RecruitTest, WhatTheChestsPromiseComesTrue) {
    for (int i = 0; i < 200; ++i)
        for (const int package : {1, 2}) EXPECT_FALSE(draw(package, true)["HeroPopInfo"].empty());
    const auto promise = [this] { return ask(msgid_P_OPPACKAGE_REQ, {})["ItemInfo"][1]["GoldFlag"].integer(); };
    const Value neverDrew, drewTen{{"Drawn", true}}, waits{{"Drawn", true}, {"FreeAt", timing::calendar() + 600}};
    for (const Value& chest : {neverDrew, drewTen, waits})
        for (unsigned seed = 0; seed < 50; ++seed) {
            chance::seed(seed);
            player_.set("GemChest", chest);
            EXPECT_EQ(promise(), 1);
            EXPECT_FALSE(draw(2)["HeroPopInfo"].empty()) << chest.json() << ", seed " << seed;
            EXPECT_EQ(promise(), 2);
        }
}

TEST_F(RecruitTest, AHundredThousandDrawsAgreeWithTheTables) {
    constexpr int kDraws = 50000, kDrawsOfOne = 100;
    for (const int package : {1, 2}) {
        const Value& chest = DB::getTable("packageprop").find("ID", package);
        std::map<int, double> sums, expected;  // by class, and by what is drawn
        const auto eachRow = [package](auto function) {
            for (const Value& row : DB::getTable("packagedetailprop"))
                if (row["PackageID"].integer() == package && !row["FirstTime"].truth())
                    function(row, row["Type"].integer());
        };
        eachRow([&](const Value& row, int type) { sums[type] += row["Rate"].number(); });
        eachRow([&](const Value& row, int type) {
            expected[row["BusinessID"].integer()] +=
                kDraws * chest[fmt::format("TypeRate{}", type)].number() / 100 * row["Rate"].number() / sums[type];
        });

        std::map<int, int> drawn;
        std::optional<Player> player;
        const Value request{{"PackageID", package}, {"UseType", 0}};
        for (int i = 0; i < kDraws; ++i) {
            if (i % kDrawsOfOne == 0) {
                enrich(player.emplace(1, 1));
                for (const char* chestRecord : {"CoinChest", "GemChest"})
                    player->set(chestRecord, Value::object({{"Drawn", true}, {"Paid", true}}));
            }
            const Value reply = findHandler(msgid_P_USEPACKAGE_REQ)({msgid_P_USEPACKAGE_REQ, request, world_}, *player);
            const Value& item = reply["ItemInfo"][0];
            drawn[item["Type"].truth() ? reply["HeroPopInfo"][0]["SrcHeroID"].integer()
                                       : item["BusinessID"].integer()]++;
        }
        for (const auto& [id, count] : drawn) EXPECT_TRUE(expected.contains(id)) << id << " isn't in chest " << package;
        for (const auto& [id, count] : expected) EXPECT_NEAR(drawn[id], count, 5 * std::sqrt(count) + 1) << id;
    }
}

TEST_F(RecruitTest, WhoCameToThePubOfAnEarlierVersionGoesOnComing) {
    constexpr int kGuests[] = {1, 5, 38}, kStrongholds[] = {22, 24, 80}, kBoar = 9;
    const auto winAll = [this](int stronghold) {
        player_.set("Stars", Value(player_["Stars"]).set(std::to_string(stronghold), 3));
    };
    for (const int stronghold : kStrongholds) winAll(stronghold);
    keepGuests(player_);
    winAll(30);  // this brought the boar in earlier versions; now another one does
    keepGuests(player_);
    for (const int hero : kGuests) EXPECT_EQ(gather(hero, true)["ErrCode"].integer(), 0) << hero;
    EXPECT_EQ(gather(kBoar, true)["ErrCode"].integer(), errcode::hero_not_exist);
}

TEST_F(RecruitTest, SoulsLetAHeroJoinAndGainStars) {
    constexpr int kWolf = 10, kStronghold = 20;
    EXPECT_EQ(gather(kWolf, true)["ErrCode"].integer(), errcode::hero_not_exist);
    player_.set("Stars", Value::object({{std::to_string(kStronghold), 3}}));
    EXPECT_EQ(gather(kWolf, false)["HeroIf"]["SoulNum"].integer(), 1);
    EXPECT_EQ(gather(kWolf, false)["ErrCode"].integer(), errcode::cd_not_enough);
    EXPECT_EQ(ask(msgid_P_CLRPCD_REQ, {})["CurGold"].number(), 1e12 - 10);
    EXPECT_EQ(gather(kWolf, false)["CPNum"].integer(), 0);
    timing::turn(600);
    EXPECT_EQ(gather(kWolf, false)["ErrCode"].integer(), errcode::pub_times_use_out);

    player_.souls[kWolf] = 8;
    const Value joined = gather(kWolf, true)["HeroIf"];
    EXPECT_TRUE(joined["Pos"].truth());
    EXPECT_LE(joined["SoulNum"].integer(), 2);
    player_.souls[kWolf] = 18;
    EXPECT_EQ(gather(kWolf, true)["HeroIf"]["Star"].integer(), 2);
    player_.heroes.at(kWolf).star = 5;
    EXPECT_EQ(gather(kWolf, true)["ErrCode"].integer(), errcode::hero_star_full);
}
