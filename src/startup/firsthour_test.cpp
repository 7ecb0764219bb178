#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "base/Chance.h"
#include "effects/HeroGrowth.h"
#include "heroes/DMRole.h"
#include "heroes/UIRoleController.h"
#include "messages/MsgID.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

std::string bagFault(const localworld::Player& player) {
    std::map<int, int> shown;
    for (const BagM::BagEntry& entry : BagM::getAllList())
        if (entry.nNum != 0) shown[entry.id] = entry.nNum;
    return shown == player.bag ? "" : "the bag holds other things";
}

std::string heroesFault(const localworld::Player& player) {
    if (hand::see(kCelebration)) return {};  // the page shows a new star after it
    if (DMRole::heroes().size() != player.heroes.size()) return "there are other heroes";
    for (const DMRole::OwnHero& hero : DMRole::heroes()) {
        const localworld::Hero& real = player.heroes.at(hero.id);
        if (std::tie(hero.level, hero.star, hero.color) != std::tie(real.level, real.star, real.color))
            return fmt::format("hero {} has level {}, not {}", hero.id, real.level, hero.level);
    }
    return {};
}

/// A number that the environment may set, for longer games: `TAPS=3000 DAYS=5 ./test startup`.
int wish(const char* name, int usual) {
    const char* wished = std::getenv(name);
    return wished ? std::atoi(wished) : usual;
}

}  // namespace

TEST(FirstHour, ShowsNoFaultToSomebodyWhoTapsOnEverything) {
    constexpr double kNight = 10 * 3600;
    constexpr double kCuts = 0.03;  // of all replies on a bad line
    Playground play({{"GAME_GUIDE", true}}, "EN");
    localworld::Player& player = play.enterAsNewcomer();
    int fights = 0;
    bool isLineBad = false;
    localworld::GameServer& server = play.servers.first;
    server.watch = [&](int requestId, const Value&) {
        fights += requestId == msgid_P_INSB_REQ;
        server.faults.cut = isLineBad && chance::share() < kCuts;
    };
    BlindPlayer blind(player);
    blind.visits({"", UIBagController::kScreen.name, [&player] { return bagFault(player); }});
    blind.visits({"", UIRoleController::kScreen.name, [&player] { return heroesFault(player); }});
    for (int day = 1, days = wish("DAYS", 1); day <= days; ++day) {
        if (day > 1) BlindPlayer::sleep(kNight);
        isLineBad = day % 2 == 0;
        ASSERT_EQ(blind.play(wish("TAPS", 400)), "") << "on day " << day;
    }
    const auto toDo = [&]() -> std::string {
        constexpr int kFirstGuides = 6;  // to the first piece of gear
        for (int guide = 1; guide <= kFirstGuides; ++guide)
            if (player["Guide"][guide - 1] != Value(1)) return fmt::format("the end of guide {}", guide);
        return fights > 0 ? "" : "a fight";
    };
    EXPECT_EQ(blind.playUntil(toDo, 400), "");
}
