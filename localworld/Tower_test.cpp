#include "localworld/Tower.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "localworld/Entry.h"
#include "localworld/Handlers.h"
#include "localworld/Tasks.h"
#include "localworld/Veteran.h"
#include "messages/Constants.h"

#include <gtest/gtest.h>

using namespace localworld;

namespace {

class TowerServer : public ::testing::Test {
protected:
    TowerServer() {
        timing::turn(0);
        chance::seed(5);
        makeVeteran(player, 50);
    }
    ~TowerServer() override { timing::follow(); }

    Value ask(int request, const Value& data = Value::object({})) {
        return findHandler(request)({request, data, world}, player);
    }
    int errorOf(int request, const Value& data = Value::object({})) { return ask(request, data)["ErrCode"].integer(); }
    int climb(int floor) { return errorOf(msgid_P_CLIMBTOWER_REQ, {{"ID", floor}}); }
    bool calls() { return ask(msgid_P_TOCLIMB_PROMPT_REQ)["IsPrompt"].integer() == 1; }

    World world;
    Player& player = createPlayer(world, 1, 7, 6);
};

}  // namespace

TEST_F(TowerServer, PaysForEachFloorAndEachChestOnce) {
    EXPECT_TRUE(calls());
    EXPECT_EQ(climb(3), errcode::param_err);
    for (int floor = 1; floor <= 3; ++floor) {
        const double coins = player["Coin"].number();
        EXPECT_EQ(climb(floor), 0);
        EXPECT_EQ(player["Coin"].number(), coins + 250 * (35 + floor) / 500 * 500);
        EXPECT_EQ(climb(floor), errcode::param_err) << "he stands one floor higher now";
    }
    EXPECT_EQ(highestFloor(player), 4);
    EXPECT_EQ(climb(4), errcode::param_err) << "its chest is still closed";
    EXPECT_TRUE(calls());
    EXPECT_EQ(errorOf(msgid_P_OPBOXPROP_REQ, {{"ReOpenFlag", 1}}), errcode::param_err);
    EXPECT_EQ(ask(msgid_P_OPBOXPROP_REQ)["EncNum"].integer(), 2);
    EXPECT_EQ(errorOf(msgid_P_OPBOXPROP_REQ), errcode::tower_box_received);
    EXPECT_EQ(climb(4), 0);
    EXPECT_FALSE(calls());
    timing::turn(24 * 3600);
    EXPECT_TRUE(calls()) << "it is another day";
}

TEST_F(TowerServer, KeepsTheFallenOutOfEveryLineUpUntilTheReset) {
    for (auto& [place, hero] : lineupOf(player, Formation::Normal).heroes)
        player.heroes.at(hero) = {.id = hero, .skills = {}, .gear = {}};
    const std::map<int, int> team = lineupOf(player, Formation::Normal).heroes;
    player.set("TowerFloor", 15);
    player.set("TowerChest", 13);
    EXPECT_EQ(climb(15), 0);
    EXPECT_EQ(climb(15), errcode::formation_no_hero);
    EXPECT_EQ(lineupOf(player, Formation::Normal).heroes, team);
    const Value fallen = Value::list({Value::object({{"FmtIdx", 1}, {"HeroID", team.begin()->second}})});
    EXPECT_EQ(errorOf(msgid_P_FMT_HERO_TOWER_REQ, {{"HFmtIf", fallen}}), errcode::hero_dead);
    for (const Value& hero : ask(msgid_P_OP_PREPARE_BATTLE_REQ)["MycInfo"].items()) {
        EXPECT_EQ(hero["IsDeath"].integer(), 1);
        EXPECT_EQ(hero["FomtIdx"].integer(), 0);
    }
    const std::string before = ask(msgid_P_OPTOWER_REQ)["CurTIF"]["FormtHero"].json();
    EXPECT_EQ(before, ask(msgid_P_OPTOWER_REQ)["CurTIF"]["FormtHero"].json()) << "the guards stay";
    EXPECT_EQ(errorOf(msgid_P_RESETTOWER_REQ), 0);
    EXPECT_EQ(lineupOf(player, Formation::Tower).heroes, team);
    EXPECT_EQ(errorOf(msgid_P_RESETTOWER_REQ), errcode::tower_no_need_reset);
    EXPECT_EQ(errorOf(msgid_P_FMT_HERO_TOWER_REQ, {{"HFmtIf", fallen}}), 0);
}
