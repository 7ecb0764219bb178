#include "campaign/JourneyM.h"
#include "db/DB.h"
#include "localworld/Playground.h"
#include "localworld/Strongholds.h"
#include "localworld/Lineups.h"
#include "player/PlayerM.h"

#include <gtest/gtest.h>
#include <chrono>

namespace {

class BeginnerTest : public testing::Test {
protected:
    static bool settled() {
        return touches::enabled() && !SceneM::isNetLayerOpen() && !SceneM::isChanging();
    }
    static void rest(double seconds = 0.3) {
        hand::wait(seconds);
        hand::waitFor(settled, 20);
    }
    /// Reads news until none is left.
    static void readNews() {
        for (int i = 0; i < 10; ++i) {
            if (SceneM::isOpen("UITeamLvUp") || hand::see("SystemOpen")) {
                fmt::print("   news {}\n", SceneM::isOpen("UITeamLvUp") ? "level" : "system");
                hand::tap(Vec2{480, 320});
                rest(1);
            } else return;
        }
    }
    static std::string nextCell() {
        for (int chapter = 10; chapter >= 1; --chapter)
            for (int place = 1; place <= 10; ++place) {
                const std::string cell = fmt::format("Chapter{}/PreShowCell{}", chapter, place);
                if (hand::see(cell + "/IconLight") && hand::shows(cell + "/IconLight")) return cell;
            }
        return {};
    }
    /// Gives "won", "lost" or why not
    std::string fight() {
        hand::tap("GoToBtn2");
        rest(0.1);
        if (!hand::waitFor([] { return hand::see("PassBtn") && hand::shows("PassBtn"); }, 20)) return "no fight";
        hand::wait(0.5);
        hand::tap("PassBtn");
        if (!hand::waitFor([] { return hand::see("VictoryBtn1") || hand::see("ChallengeBtn"); }, 30)) return "no end";
        const bool won = hand::see("VictoryBtn1");
        if (won) { hand::wait(0.5); hand::tap("VictoryBtn1"); rest(3); readNews(); 
          hand::tap("VictoryBtn1"); }
        else { hand::waitFor([] { return hand::shows("BackBtn"); }, 30); hand::wait(2.5); hand::tap("BackBtn"); }
        hand::waitFor([] { return hand::see("UIStrongholdMap") && settled(); }, 30);
        hand::wait(1);
        readNews();
        return won ? "won" : "lost";
    }

    Playground play_{{}, "EN"};
};

}

TEST_F(BeginnerTest, Explore) {
    localworld::Player& player = play_.enter();
    hand::wait(1);
    readNews();
    hand::tap(hand::see("Trip")->worldPosition());
    hand::waitFor([] { return hand::see("UIStrongholdMap"); });
    hand::wait(1);
    const auto start = std::chrono::steady_clock::now();
    int lost = 0;
    for (int i = 0; i < 40 && lost < 6; ++i) {
        const std::string cell = nextCell();
        if (cell.empty()) { fmt::print("no next\n"); break; }
        hand::tap(cell + "/ShBtn");
        rest();
        const std::string name = hand::read("TitleName");
        const std::string result = fight();
        lost += result == "lost";
        fmt::print("{:5.1f}s {} {} {}: {}; level {} hero lv {} coins {} gems {} stamina {} heroes {} power {}\n",
                   std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(), i, cell, name, result,
                   player["Level"].integer(), player.heroes.begin()->second.level, player["Coin"].integer(),
                   player["Gold"].integer(), player.stamina(), player.heroes.size(), powerOf(player));
        fmt::print("     stars {} souls {} bag {}\n", player["Stars"].json(), player.souls.size(), player.bag.size());
        fflush(stdout);
        if (result != "won" && result != "lost") break;
    }
    for (auto& [id, count] : player.bag) fmt::print("{} {} x{}\n", id, DB::getTable("goodsprop")[id]["Name_EN"].text() + DB::getTable("equipprop")[id]["Name_EN"].text(), count);
    for (auto& [id, count] : player.souls) fmt::print("souls {} x{}\n", id, count);
}
