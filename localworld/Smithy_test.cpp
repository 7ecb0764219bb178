#include "base/Chance.h"
#include "localworld/Handlers.h"
#include "localworld/Heroes.h"
#include "localworld/Veteran.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

constexpr int kDressedHero = 7;
constexpr int kChippedAttack = 21612, kCrackedAttack = 21622, kChippedLife = 21611, kPowder = 20008;

Value ask(World& world, Player& player, int request, const Value& data) {
    return findHandler(request)({request, data, world}, player);
}

Value fusion(int target, int gem, int count) {
    Value filled = Value::list();
    for (int place = 1; place <= count; ++place) filled.push({{"FmtIdx", place}, {"ID", gem}, {"Num", 1}});
    return {{"DestID", target}, {"FmtIdxInfo", filled}};
}

}  // namespace

TEST(Smithy, FusesByTheOddsOfTheTable) {
    World world;
    Player& player = world.addPlayer(1);
    chance::seed(3);
    for (const auto& [gems, odds] : {std::pair(3, 0.6), std::pair(4, 0.8), std::pair(5, 1.0)}) {
        player.set("Coin", 1e7);
        player.bag = {{kChippedAttack, 5000}};
        for (int i = 0; i < 1000; ++i)
            ask(world, player, msgid_P_RECAST_REQ, fusion(kCrackedAttack, kChippedAttack, gems));
        EXPECT_NEAR(countOf(player.bag, kCrackedAttack), 1000 * odds, 40) << gems;
        EXPECT_EQ(countOf(player.bag, kPowder), 20 * (1000 - countOf(player.bag, kCrackedAttack)));
        EXPECT_EQ(countOf(player.bag, kChippedAttack), 5000 - 1000 * gems);
    }
}

TEST(Smithy, ChangesNothingWhenARequestMakesNoSense) {
    World world;
    Player& player = world.addPlayer(1);
    makeVeteran(player, 45);
    player.bag[kChippedAttack] = 9;
    Piece& sword = player.heroes.at(kDressedHero).gear.at(2);
    const int idx = sword.number;
    const Value requests[] = {
        fusion(kCrackedAttack, kChippedAttack, 2),
        fusion(kCrackedAttack, kChippedLife, 3),
        fusion(kCrackedAttack, kChippedAttack, 6),
        fusion(0, kPowder, 5),
        fusion(kPowder, kPowder, 5),
    };
    const Value gems[] = {
        {{"Idx", 0}, {"HoleId", 1}, {"GoodsID", kChippedAttack}},
        {{"Idx", idx}, {"HoleId", 0}, {"GoodsID", kChippedAttack}},
        {{"Idx", idx}, {"HoleId", 5}, {"GoodsID", kChippedAttack}},
        {{"Idx", idx}, {"HoleId", 1}, {"GoodsID", kChippedLife}},
        {{"Idx", idx}, {"HoleId", 1}, {"GoodsID", kPowder}},
    };
    const Belongings before = player;
    for (const Value& request : requests)
        EXPECT_NE(ask(world, player, msgid_P_RECAST_REQ, request)["ErrCode"].integer(), 0) << request.json();
    for (const Value& request : gems)
        EXPECT_NE(ask(world, player, msgid_P_INLAY_REQ, request)["ErrCode"].integer(), 0) << request.json();
    EXPECT_TRUE(before == player);
}
