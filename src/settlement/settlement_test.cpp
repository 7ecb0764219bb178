#include "campaign/JourneyM.h"
#include "engine/Progress.h"
#include "engine/ScrollView.h"
#include "engine/Skeleton.h"
#include "engine/Timers.h"
#include "formation/EmbattleM.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "player/PlayerM.h"
#include "settlement/Gains.h"
#include "settlement/StarFlights.h"
#include "settlement/tests/Fought.h"
#include "uikit/UIPopupWinController.h"

#include <gtest/gtest.h>

#include <set>

using localworld::Kind;
using NotificationCenter::postEvent;

namespace {

class SettlementTest : public testing::Test {
protected:
    SettlementTest() : player_(play_.enterAsVeteran(30)) {}
    ~SettlementTest() override {
        BattleM::above().getTeamType = [] { return -1; };
        BattleResult::above() = {};
    }

    static bool inCity() {
        return hand::waitFor([] {
            return !SceneM::isChanging() && hand::see("UIMainMenu") && hand::see("UIRoleFrame") && touches::enabled();
        });
    }

    Playground play_{{}, "EN"};
    localworld::Player& player_;
};

/// What the player reads on the victory screen when nothing moves any more.
std::string victory() {
    std::string text = hand::read("LabelText") + " " + hand::read("TeamLvProgressBar/NumValue") + " " +
                       hand::read("ValueLabel") + " stars " + std::to_string(hand::shows("SatrBack1/StarTop")) +
                       std::to_string(hand::shows("SatrBack2/StarTop")) +
                       std::to_string(hand::shows("SatrBack3/StarTop"));
    for (int hero = 1; hero <= 5; ++hero) {
        const std::string cell = fmt::format("Hero{}/", hero);
        text += fmt::format(" | {} {} {}", hand::read(cell + "Level"), hand::read(cell + "NumValue"),
                            hand::shows(cell + "DeathStamp"));
    }
    return text + " | " + hand::read("AwardScrollView/count");
}

}  // namespace

TEST_F(SettlementTest, EachFightLeadsBackToWhereItCameFrom) {
    struct Case {
        const char* what;
        Fought fight;
        const char* menu;  // nothing: the city itself
        int stronghold = 0;
        int partyType = -1;
    };
    const Case cases[] = {
        {"the middle of a chapter", {.battleId = 12}, MenuM::eMenu_Battle, 12},
        {"the end of a chapter", {.battleId = 20}, MenuM::eMenu_Battle, 21},
        {"a defeat there", {.won = false, .battleId = 20}, MenuM::eMenu_Battle, 20},
        {"the last stronghold of all", {.battleId = 100}, MenuM::eMenu_Battle, 100},
        {"arena", {.message = msgid_P_CHALLENGE_ACK}, MenuM::eMenu_Arena},
        {"an old arena fight", {.message = msgid_P_REPLAY_ACK, .won = false}, MenuM::eMenu_Arena},
        {"tower", {.message = msgid_P_CLIMBTOWER_ACK}, MenuM::eMenu_Tower},
        {"tower with a party", {.message = msgid_P_TEAM_BATTLE_ACK}, MenuM::eMenu_Tower, 0, 1},
        {"stronghold with a party", {.message = msgid_P_TEAM_BATTLE_NTF}, nullptr, 0, 0},
        {"Soul Tree", {.message = msgid_P_YGOD_BATTLE_ACK}, MenuM::eMenu_YGod},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        BattleM::above().getTeamType = [&] { return one.partyType; };
        one.fight.show(player_);
        postEvent(ExitCallBack{});
        const std::optional<GameM::Visited> next = GameM::popScene();
        EXPECT_EQ(next ? next->key : "", one.menu ? one.menu : "");
        if (one.stronghold != 0) {
            EXPECT_EQ(next->value["nType"].integer(), one.stronghold);
            EXPECT_FALSE(next->value["bLogo"].truth());
        }
        EXPECT_FALSE(BattleM::getBattleID());
    }
    EXPECT_TRUE(inCity());
}

TEST_F(SettlementTest, AFightForAThingLeadsBackToItsMarkedStronghold) {
    JourneyM::enter({{"nType", 20}, {"bLogo", true}, {"tbFormType", "repeat"}});
    hand::wait(1);
    Fought{.battleId = 20}.show(player_);
    postEvent(ExitCallBack{});
    const std::optional<GameM::Visited> next = GameM::popScene();
    ASSERT_TRUE(next);
    EXPECT_EQ(next->value["nType"].integer(), 20);
    EXPECT_TRUE(next->value["bLogo"].truth());
}

TEST_F(SettlementTest, ARefusedFightAgainOffersWhatIsMissingAndLeavesTheResultAsItWas) {
    for (const bool won : {true, false}) {
        SCOPED_TRACE(won ? "victory" : "defeat");
        Fought{.won = won}.show(player_);
        hand::wait(6);
        postEvent(OnBuyTimesTouch{});
        ASSERT_TRUE(SceneM::isOpen<UIPopupWinController>());
        postEvent(OnBuyPhy{});
        EXPECT_TRUE(hand::waitFor([] { return hand::see("UIPopupWin/GoToBtn")->enabled(); }));
        EXPECT_TRUE(hand::reads("Not enough stamina"));
        hand::tap("UIPopupWin/CancelBtn");
        EXPECT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }));
        EXPECT_TRUE(hand::tap("BackBtn"));
        ASSERT_TRUE(inCity());
        hand::wait(1);
        SceneM::returnMainCCSUI();  // the map, to which campaign fights lead back
    }
}

/// His heroes lead the player from a defeat to the map.
TEST_F(SettlementTest, AFightThatIsRefusedElsewhereDoesNotTakeThePlaceOfTheLostOne) {
    Fought{.won = false, .battleId = 12}.show(player_);
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }));
    play_.world.answers[msgid_P_INSB_REQ] = {{"ErrCode", errcode::instance_before_not_pass}};
    int fought = 0;
    play_.servers.first.watch = [&](int request, const Value& body) {
        if (request == msgid_P_INSB_REQ) fought = body["ID"].integer();
    };
    JourneyM::fight({10013});
    hand::wait(0.5);
    EXPECT_EQ(fought, 10013);
    hand::tap("ChallengeBtn");
    hand::wait(0.5);
    EXPECT_EQ(fought, 12);
}

TEST_F(SettlementTest, ASkippedVictoryEndsLikeOneThatWasWatched) {
    const Fought fight{.stars = 2,
                       .fallen = {3},
                       .rewards = {{Kind::Coin, 1240},
                                   {Kind::Exp, 3000},
                                   {Kind::Exp, 9000, player_.heroes.begin()->first},
                                   {Kind::Item, 7, 20001}}};
    const Value reply = fight.reply(player_);
    const auto show = [&] {
        BattleM::onBattleMsg(fight.message, reply.json());
        addComponent<BattleResult>(SceneM::curScene());
        postEvent(BattleShown{true});
    };
    show();
    EXPECT_FALSE(hand::shows("BackBtn"));
    hand::waitFor([] { return hand::shows("BackBtn"); }, 30);
    hand::wait(2);
    SceneM::destroyCCSUI("UITeamLvUp");
    const std::string watched = victory();
    EXPECT_NE(watched.find("× 1240 stars 110"), std::string::npos) << watched;

    for (const double moment : {0.1, 1.5, 3.0, 4.5, 6.0}) {
        SCOPED_TRACE(fmt::format("skipped after {} seconds", moment));
        postEvent(ReplayCallBack{});
        postEvent(BattleShown{true});
        hand::wait(moment);
        hand::tap("VictoryBtn1");  // the first tap skips, the second one goes on
        EXPECT_TRUE(hand::shows("BackBtn"));
        hand::wait(5);
        SceneM::destroyCCSUI("UITeamLvUp");
        EXPECT_EQ(victory(), watched);
    }
    hand::tap("VictoryBtn1");
    EXPECT_TRUE(inCity());
}

TEST_F(SettlementTest, ATapOnAnotherHeroTellsOfHim) {
    Fought{}.show(player_);
    hand::tap("JumpBtn");
    hand::wait(2);
    SceneM::destroyCCSUI("UITeamLvUp");
    for (const char* hero : {"Hero1", "Hero5", "Hero2"}) {
        const std::string name = hand::read(std::string(hero) + "/NameLabel");
        hand::tap(hand::see(std::string(hero) + "/HeroBack")->worldPosition());
        hand::wait(0.2);
        EXPECT_NE(hand::read("Tip").find(name), std::string::npos) << hero;
    }
    hand::tap(hand::see("Hero2/HeroBack")->worldPosition());
    hand::wait(0.2);
    EXPECT_FALSE(hand::see("Tip")) << "a second tap closes his box";
}

TEST_F(SettlementTest, AFightThatIsWatchedAgainPaysOnceAndLeavesNothingBehind) {
    const int before = PlayerM::getCoin();
    Fought{}.take(player_);
    SceneM::run("battleScene");
    for (int showing = 1; showing <= 3; ++showing) {
        ASSERT_TRUE(hand::waitFor([] { return hand::see("PassBtn") && hand::shows("PassBtn"); }, 20));
        if (showing > 1) hand::tap("PassBtn");
        ASSERT_TRUE(hand::waitFor([] { return hand::see("VictoryBtn2") != nullptr; }, 60));
        EXPECT_EQ(timers::timeScale(), 1);
        EXPECT_EQ(PlayerM::getCoin(), before + 1240);
        if (showing < 3) hand::tap("VictoryBtn2");
    }
    hand::tap("JumpBtn");
    hand::wait(0.4);
    hand::tap("BackBtn");
    ASSERT_TRUE(inCity());
    EXPECT_EQ(timers::timeScale(), 1);
    EXPECT_TRUE(hand::tap("ImageView_Menu"));

    Fought{.message = msgid_P_REPLAY_ACK}.show(player_);
    EXPECT_EQ(PlayerM::getCoin(), before + 1240) << "an old fight paid when it was fought";
}

TEST_F(SettlementTest, TheFirstVictoryAfterALogInLeavesANewLevelToTheGuidesUnlessSomethingOpens) {
    const auto told = [] { return SceneM::isOpen("UITeamLvUp") || hand::reads("Team level"); };
    for (const int level : {33, 29, 31}) {  // the boss's lair opens at 30, the heroes' bonds at 32
        SCOPED_TRACE(level);
        play_.world.players.clear();
        localworld::Player& player = play_.enterAsVeteran(level);
        const bool opens = level != 33;
        for (const bool first : {true, false}) {
            Fought{.rewards = {{Kind::Exp, 4000}}}.show(player);
            hand::tap("JumpBtn");
            hand::wait(1);
            EXPECT_EQ(told(), !first || opens);
            EXPECT_EQ(hand::reads("The Demon Lair"), level == 29);
        }
    }
}

TEST_F(SettlementTest, ANewLevelIsToldOnceThoughThePlayerDoesNotWaitForIt) {
    const auto told = [] {
        hand::waitFor([] { return hand::shows("BackBtn"); }, 30);
        hand::wait(0.5);
        const bool tells = SceneM::isOpen("UITeamLvUp");
        SceneM::destroyCCSUI("UITeamLvUp");
        return tells;
    };
    const Fought victory{.rewards = {{Kind::Coin, 5}}}, defeat{.won = false};
    localworld::Player& player = play_.enterAsVeteran(31);
    victory.show(player);
    EXPECT_FALSE(told());
    const auto watchAgain = [] {
        postEvent(ReplayCallBack{});
        postEvent(BattleShown{true});
    };
    const std::function<void()> goesOn[] = {[&] { victory.show(player); }, [&] { defeat.show(player); }, watchAgain};
    for (const auto& next : goesOn) {
        Fought{.rewards = {{Kind::Exp, 4000}}}.show(player);
        hand::wait(1);
        next();
        EXPECT_TRUE(told());
        victory.show(player);
        EXPECT_FALSE(told());
    }
    Fought{.rewards = {{Kind::Exp, 4000}}}.show(player);
    EXPECT_TRUE(told());
    watchAgain();
    hand::wait(1);
    defeat.show(player);
    EXPECT_FALSE(told());
}

TEST_F(SettlementTest, ABarWithoutAMaximumIsFull) {
    for (auto& [id, hero] : player_.heroes) {
        hero.level = gains::highestLevel();
        hero.exp = 0;
    }
    player_.set("Level", gains::highestLevel() - 1);
    Fought{.rewards = {{Kind::Exp, 20000}}}.show(player_);
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }, 30));
    for (const auto& [whose, bar] : {std::pair("Hero1", "HeroLvProgressBar"), {"TeamLeveBack", "TeamLvProgressBar"}}) {
        EXPECT_EQ(hand::read(std::string(whose) + "/NumValue"), "MAX LV");
        EXPECT_EQ(SceneM::curScene().get(whose).get<Progress>(bar).percent(), 100);
    }
}

/// What all figures on the screen are doing.
static void collectMovements(const Node& node, std::set<std::string>& found) {
    if (const auto* figure = dynamic_cast<const Skeleton*>(&node)) found.insert(figure->movement());
    for (const auto& child : node.children()) collectMovements(*child, found);
}

TEST_F(SettlementTest, TheViewerPlaysAnUltimateWithItsLightAndItsBlows) {
    // The list has a hero's file with his ultimate, and the one without it.
    for (const char* file : {"crown_treant", "crown_treant_ultimate"}) {
        MenuM::clickEditor();
        ASSERT_TRUE(hand::waitFor([] { return !SceneM::isChanging() && hand::see("Figures"); }));
        auto& list = dynamic_cast<ScrollView&>(*hand::see("Figures"));
        Node& item = list.get(file);
        list.inner().setPosition(-item.position().x + 200, 0);
        hand::drag(item.worldPosition(), {200, 300});
        while (hand::read("PopDialog/Movement") != "ultimate") {
            const std::string before = hand::read("PopDialog/Movement");
            hand::drag({520, 330}, {440, 330});
            ASSERT_NE(hand::read("PopDialog/Movement"), before) << file << " has no ultimate";
        }
        hand::tap("confirmBtn");
        hand::tap("Play");
        Node* scene = &list;
        while (scene->parent()) scene = scene->parent();
        std::set<std::string> seen;
        hand::waitFor([&] { return collectMovements(*scene, seen), seen.count("die") > 0; }, 30);
        EXPECT_TRUE(seen.count("slipper")) << file;
        EXPECT_TRUE(seen.count("die")) << "who is struck by " << file << " falls";
        SceneM::run("mainScene");
        ASSERT_TRUE(inCity());
    }
}

TEST(Settlement, ExperienceRisesLevelByLevel) {
    Playground tables;
    struct Case {
        gains::Standing before, after;
        std::vector<std::array<double, 3>> levels;  // from, maximum, to
    };
    const auto needed = [](int level) { return static_cast<double>(gains::needed(gains::Whose::Hero, level)); };
    const Case cases[] = {
        {{9, 50}, {11, 30}, {{50, needed(9), 0}, {0, needed(10), 0}, {0, needed(11), 30}}},
        {{59, 40}, {60, 25}, {{40, needed(59), 0}, {40, 25, 25}}},
        {{0, 0}, {3, 5}, {}},
        {{5, 0}, {4, 0}, {}},
    };
    for (const Case& one : cases) {
        const gains::Growth growth = gains::calculateProgress(gains::Whose::Hero, one.before, one.after);
        std::vector<std::array<double, 3>> levels;
        for (const auto& level : growth.levels) levels.push_back({level.startValue, level.allValue, level.endValue});
        EXPECT_EQ(levels, one.levels) << "from level " << one.before.level;
    }
}

TEST(Settlement, EveryStarFliesToItsOwnPlace) {
    const Vec2 heroes[] = {{185, 355}, {335, 355}, {485, 355}, {635, 355}};
    for (int stars = 1; stars <= 3; ++stars) {
        for (std::size_t standing = 0; standing <= 4; ++standing) {
            std::set<float> reached;
            for (const auto& flight : starCalculate({heroes, heroes + standing}, heroes[0], stars))
                reached.insert(flight.endPos.x);
            EXPECT_EQ(reached.size(), static_cast<std::size_t>(stars)) << standing << " heroes";
        }
    }
}

TEST_F(SettlementTest, AFingerThatSkipsALostFightTwiceDoesNotBeginAnother) {
    int fights = 0;
    play_.servers.first.watch = [&](int request, const Value&) { fights += request == msgid_P_INSB_REQ; };
    Fought{.won = false}.show(player_);
    hand::wait(0.5);
    hand::tap("ChallengeBtn");
    hand::wait(0.5);
    EXPECT_EQ(fights, 0);
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }));
    hand::tap("ChallengeBtn");
    hand::wait(0.5);
    EXPECT_EQ(fights, 1);
}

TEST_F(SettlementTest, ADefeatShowsTheWaysThatAreOpenAndLeadsToTheLineUpThatLost) {
    std::string opened;
    MenuM::setOpener(MenuM::eMenu_Emb, [&](const Value&) { return opened = "formation", true; });
    player_.set("Level", 10);
    PlayerM::setPlayLevel(10);  // skills open one level later
    Fought{.message = msgid_P_CLIMBTOWER_ACK, .won = false, .rewards = {}}.show(player_);
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("BackBtn"); }));
    EXPECT_FALSE(hand::shows("FuncBtn1"));
    EXPECT_TRUE(hand::shows("FuncBtn2"));
    EXPECT_FALSE(hand::shows("ChallengeBtn"));
    GameM::pushScene(MenuM::eMenu_Role, {}, MenuM::eMenu_Tower);  // he went to the fight from his heroes
    hand::tap("FuncBtn2");
    hand::wait(1);
    EXPECT_EQ(EmbattleM::getHeroType(), EmbType::Tower) << "his heroes lead there, too";
    EXPECT_TRUE(hand::tap("UIRole/BackBtn"));
    hand::wait(1);
    EXPECT_FALSE(SceneM::isOpen("UIRole"));
    hand::tap("FuncBtn3");
    EXPECT_EQ(opened, "formation");
    EXPECT_EQ(EmbattleM::getHeroType(), EmbType::Tower);
    hand::tap("BackBtn");
    EXPECT_TRUE(inCity());
}
