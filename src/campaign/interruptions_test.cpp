#include "campaign/JourneyM.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "localworld/Strongholds.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

/// Everything that the player and the server both know of him.
Value known() {
    return {{"coins", PlayerM::getCoin()},
            {"diamonds", PlayerM::getGold()},
            {"level", PlayerM::getPlayLevel()},
            {"experience", PlayerM::getExp()},
            {"stamina", PlayerM::getCurPhyStrength()}};
}
Value real(localworld::Player& player) {
    return {{"coins", player["Coin"]},
            {"diamonds", player["Gold"]},
            {"level", player["Level"]},
            {"experience", player["Exp"]},
            {"stamina", player.stamina()}};
}

enum Break { Answer, Connection, Program };

struct Case {
    const char* what;
    const char* button;
    const char* shown;  // what the player sees when it breaks off; nothing when the answer gets lost
    Break broken;
};
constexpr Case kCases[] = {
    {"a fight that is never shown", "GoToBtn2", nullptr, Answer},
    {"a fight without a connection", "GoToBtn2", "PassBtn", Connection},
    {"a fight that nobody watches to its end", "GoToBtn2", "PassBtn", Program},
    {"sweeps that nobody watches to their end", "FunctionBtn1", "UIThrQui", Program},
    {"a chest that is never seen to open", "btnReceive", nullptr, Answer},
};

}  // namespace

TEST(Interruptions, LoseNothingAndGiveNothingTwice) {
    Playground play({}, "EN");
    localworld::GameServer& server = play.servers.first;
    const auto openMap = [](int idx) {
        JourneyM::enter({{"nType", idx}});
        ASSERT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }));
        hand::wait(0.5);
    };
    for (const Case& one : kCases) {
        SCOPED_TRACE(one.what);
        play.world.players.clear();
        localworld::Player& player = play.enterAs(
            [](localworld::Player& newcomer) {
                for (int idx = 1; idx <= 5; ++idx)
                    localworld::win(newcomer, DB::getTable("instanceprop").find("Idx", idx), 3);
            },
            {{"Level", 10}, {"VipLevel", 3}, {"Stamina", 200}});
        player.heroes.begin()->second.level = 30;
        openMap(1);
        const bool chest = std::string(one.button) == "btnReceive";
        hand::tap(chest ? "Chapter1/MapBox1" : "Chapter1/PreShowCell1/ShBtn");
        hand::wait(0.2);

        const std::string before = real(player).json();
        server.faults.drop = one.broken == Answer;
        ASSERT_TRUE(hand::tap(one.button));
        if (one.shown) {
            ASSERT_TRUE(hand::waitFor([&] { return hand::see(one.shown); }, 20));
        }
        hand::wait(0.7);
        server.faults.drop = false;
        const std::string after = real(player).json();
        EXPECT_NE(after, before);

        if (one.broken == Program) {
            play.enter();
        } else {
            server.cutAll();
            hand::wait(3);
        }
        if (one.shown && one.broken == Connection && hand::see("PassBtn")) {
            hand::tap("PassBtn");
            ASSERT_TRUE(hand::waitFor([] { return hand::see("VictoryBtn1"); }, 30));
        }
        hand::waitFor([] { return touches::enabled() && !SceneM::isNetLayerOpen(); });
        EXPECT_EQ(real(player).json(), after);
        EXPECT_EQ(known().json(), after);
    }
}

TEST(Interruptions, ATaskThatPaysDuringAFightLosesNothing) {
    constexpr int kLevel = 12, kPay = 10000;  // the task for the next level pays coins
    Playground play({}, "EN");
    const auto needed = [](int level) { return DB::getTable("heroupgradeprop")[level]["PlayerExp"].integer(); };
    localworld::Player& player =
        play.enter({{"Level", kLevel}, {"Exp", needed(kLevel + 1) - needed(kLevel) - 1}, {"Stamina", 200}});
    player.heroes.begin()->second.level = 30;
    const int before = PlayerM::getCoin();
    JourneyM::enter({{"nType", 1}});
    ASSERT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }));
    hand::wait(0.5);
    hand::tap("Chapter1/PreShowCell1/ShBtn");
    hand::wait(0.2);
    hand::tap("GoToBtn2");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("PassBtn"); }, 20));
    hand::wait(0.7);
    hand::tap("PassBtn");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("VictoryBtn1"); }, 30));
    EXPECT_GT(PlayerM::getCoin(), before + kPay);
    EXPECT_EQ(known().json(), real(player).json());
}

TEST(Interruptions, AVictoryThatGotLostShowsItsStarsAndOpensWhatItsNewLevelOpens) {
    constexpr int kLevel = 3;  // the smithy opens at the next one
    Playground play({}, "EN");
    localworld::Player& player = play.enter({{"Level", kLevel}, {"Stamina", 200}});
    player.set("Exp", PlayerM::getUpNeedExp() - 1);
    player.heroes.begin()->second.level = 30;
    JourneyM::enter();
    ASSERT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }));
    hand::wait(0.5);
    hand::tap("Chapter1/PreShowCell1/ShBtn");
    hand::wait(0.5);
    const auto shown = [] {
        std::vector<bool> parts;
        for (const char* part :
             {"ShcPropsPlane2", "starImg1/starTop", "starImg3/starTop", "FunctionBtn1", "FunctionBtn2"})
            parts.push_back(hand::shows(part));
        return parts;
    };
    EXPECT_EQ(shown(), (std::vector{true, false, false, false, false}));
    Owner owner;
    bool told = false;
    NotificationCenter::listen<TipShown>(
        owner, [&told] { told |= hand::reads("Any prizes you won while offline are yours"); });
    ASSERT_TRUE(play.loseAnswerTo("GoToBtn2"));
    EXPECT_TRUE(told);
    EXPECT_EQ(shown(), (std::vector{false, true, true, true, true}));
    ASSERT_GT(PlayerM::getPlayLevel(), kLevel);
    EXPECT_TRUE(MainCityM::buildingIsOpen(buildId::SMITHY));
}

/// The map was asked for last, so its answer comes a second time.
TEST(Interruptions, TheMapDoesntCoverTheStrongholdThatThePlayerLooksAt) {
    Playground play({}, "EN");
    play.enter();
    JourneyM::enter();
    ASSERT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }));
    hand::wait(0.5);
    hand::tap("FunctionBtn1");  // loads the map anew
    hand::wait(0.5);
    hand::tap("Chapter1/PreShowCell1/ShBtn");
    hand::wait(0.5);
    int answers = 0;
    play.servers.first.watch = [&answers](int request, const Value&) { answers += request == msgid_P_OPINSTAB_REQ; };
    play.servers.first.cutAll();
    ASSERT_TRUE(hand::waitFor([&answers] { return answers > 0; }, 20));
    hand::wait(1);
    EXPECT_TRUE(SceneM::isOpen("UIShContent"));
    EXPECT_FALSE(SceneM::isOpen("UIStrongholdMap"));
}
