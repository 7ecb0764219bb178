#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "engine/Touch.h"
#include "localworld/Lineups.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "tutorial/GuideRun.h"
#include "tutorial/StoryTalk.h"
#include "tutorial/UIGGArrow.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using Account = localworld::Player;

constexpr int kGuides = 25, kWeapon = 2, kFirstHero = 7, kWitch = 37;
constexpr Vec2 kBeside{480, 100};

/// What the server says of a player who needs this guide only.
Value only(int guide, int state = 0) {
    Value::List all(kGuides, Value(1));
    all[static_cast<std::size_t>(guide - 1)] = state;
    return Value(std::move(all));
}

/// A player who does what he is told, and nothing else: he reads, and touches the middle of each bright place. Where
/// the guide leaves him alone, he plays on.
class Pupil {
public:
    explicit Pupil(Account& player) : playing_(player) {}

    /// Follows the running guide until it ends. Gives the last hint that he saw, or 0 when no guide runs.
    int follow() {
        constexpr int kPatience = 120;  // deeds
        const Guide* guide = GuideRun::running();
        int last = 0;
        for (int deeds = 0; guide && GuideRun::running() == guide && deeds < kPatience; ++deeds) {
            last = guide->Idx - 1;
            act(guide->shown());
            BlindPlayer::rest();
            hand::wait(0.4);
        }
        return last;
    }

private:
    void act(const GuideHint& hint) {
        const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
        if (hand::see("GoBtn") && hand::shows("GoBtn")) {
            hand::tap("GoBtn");
            return;
        }
        if (UIGGdialogue::onScene().isOpen() || hint.ContextType == GuideHint::TextArrow) return hand::tap(kBeside);
        if (hand::see("UIGGCreateName")) {
            hand::tap("OkBtn");
        } else if (arrow && arrow->window()) {
            const Vec2 at = arrow->window()->center();
            hint.ContextType == GuideHint::Hand ? hand::drag(at, at - Vec2{200, 0}, 0.4) : hand::tap(at);
        } else if (hint.ContextType == GuideHint::Other) {
            playing_.play(1);
        }
    }

    BlindPlayer playing_;
};

using Change = void (*)(Account& player);

/// A guide, and what makes the player one who needs it, or one who can't follow it.
struct Lesson {
    int guide;
    Change change = [](Account&) {};
};

void PrintTo(const Lesson& lesson, std::ostream* out) {
    *out << "guide " << lesson.guide;
}

/// Enters as a veteran of the guide's level, for whom it is the only one.
Account& enter(Playground& play, const Lesson& lesson) {
    constexpr int kAnyLevel = 20;
    const Value& row = DB::getTable("funcguideprop").find("Step", lesson.guide);
    const bool byLevel = !row.isNothing();
    Account& player = play.enterAs([&](Account& one) {
        makeVeteran(one, byLevel ? row["StepLevel"].integer() : kAnyLevel);
        one.set("Guide", only(lesson.guide, byLevel ? Guide::Pending : Guide::Triggered));
        lesson.change(one);
    });
    hand::wait(1);
    return player;
}

std::map<int, int>& placesOf(Account& player) {
    return player.lineups[static_cast<int>(localworld::Formation::Normal)].heroes;
}

}  // namespace

class EachGuide : public testing::TestWithParam<Lesson> {};

/// So each arrow points at what the guide waits for, and each report comes.
TEST_P(EachGuide, LeadsToItsEnd) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, GetParam());
    const Guide* guide = GuideRun::running();
    ASSERT_TRUE(guide);
    EXPECT_EQ(guide->Step, GetParam().guide);
    EXPECT_EQ(Pupil(player).follow(), static_cast<int>(guide->FlagLst.size()) - 1);
}

INSTANTIATE_TEST_SUITE_P(
    ByLevel, EachGuide,
    testing::Values(Lesson{6, [](Account& player) { player.heroes.at(kFirstHero).gear.erase(kWeapon); }},
                    Lesson{7,
                           [](Account& player) {
                               for (auto& [id, hero] : player.heroes)
                                   for (auto& [slot, piece] : hero.gear) piece.level = 0;
                           }},
                    Lesson{8}, Lesson{9}, Lesson{10}, Lesson{11},
                    Lesson{12,
                           [](Account& player) {
                               player.runes.clear();
                               for (auto& [formation, lineup] : player.lineups) lineup.runes.clear();
                           }},
                    Lesson{13}, Lesson{14}, Lesson{15}, Lesson{16}, Lesson{17}, Lesson{18}));
INSTANTIATE_TEST_SUITE_P(
    ByOccasion, EachGuide,
    testing::Values(Lesson{21},
                    Lesson{22,
                           [](Account& player) {
                               player.heroes.erase(kWitch);
                               player.souls[kWitch] = 100;
                           }},
                    Lesson{23, [](Account& player) { placesOf(player).erase(std::prev(placesOf(player).end())); }},
                    Lesson{24, [](Account& player) { player.heroes[kWitch].id = kWitch; }}, Lesson{25}));

class HopelessGuide : public testing::TestWithParam<Lesson> {};

TEST_P(HopelessGuide, EndsItselfAndLetsThePlayerGo) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, GetParam());
    const Guide* guide = GuideRun::running();
    ASSERT_TRUE(guide);
    EXPECT_LT(Pupil(player).follow(), static_cast<int>(guide->FlagLst.size()) - 1);
    EXPECT_FALSE(GuideRun::running());
    EXPECT_FALSE(hand::see("GuidePointer"));
    EXPECT_TRUE(touches::enabled());
    EXPECT_TRUE(MainCityM::getMoveCity());
    EXPECT_FALSE(GameGuideM::isDue()) << "it comes back before the next log-in";
}

INSTANTIATE_TEST_SUITE_P(All, HopelessGuide,
                         testing::Values(Lesson{8, [](Account& player) { player.addStamina(-player.stamina()); }},
                                         Lesson{11,
                                                [](Account& player) {
                                                    player.set("Coin", 0);
                                                    player.set("Gold", 0);
                                                }},
                                         Lesson{17,
                                                [](Account& player) {
                                                    player.heroes.at(placesOf(player).begin()->second).gear.clear();
                                                }},
                                         Lesson{23}));  // all places are taken

TEST(Tutorial, LeadsANewPlayerFromTheStoryToHisFirstWeapon) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = play.enterAsNewcomer();
    hand::wait(1);
    Pupil pupil(player);
    std::vector<int> led;
    while (const Guide* guide = GuideRun::running()) {
        led.push_back(guide->Step);
        EXPECT_EQ(pupil.follow(), static_cast<int>(guide->FlagLst.size()) - 1) << "guide " << guide->Step;
    }
    EXPECT_EQ(led, (std::vector{1, 2, 3, 4, 5, 6}));
    EXPECT_NE(player["DispName"].text(), "");
    EXPECT_EQ(PlayerM::getName(), player["DispName"].text());
    for (const int guide : led)
        EXPECT_EQ(player["Guide"][guide - 1], Value(1)) << "the server doesn't know of " << guide;
}

/// Each of the short guides begins when its task is done and the player leaves a window.
TEST(Tutorial, LeadsOnWhenATaskIsDone) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = play.enterAs([](Account& one) {
        constexpr int kFirst = 21;
        makeVeteran(one, 20);
        one.heroes.erase(kWitch);
        one.souls[kWitch] = 0;
        std::map<int, int>& places = placesOf(one);
        while (places.size() > 3) places.erase(std::prev(places.end()));
        Value::List guides(kGuides, Value(Guide::Done));
        std::fill(guides.begin() + kFirst - 1, guides.end(), Value(Guide::Pending));
        one.set("Guide", Value(std::move(guides)));
    });
    player.set("TaskLines", {{"1", 18}});  // he was paid for these strongholds, and for nothing else
    std::set<int> led;
    Pupil pupil(player);
    for (int windows = 0; windows < 25; ++windows) {
        if (!hand::see("BackBtn")) MenuM::clickMenu(MenuM::eMenu_Task);
        BlindPlayer::rest();
        hand::wait(1);
        const Node* heroPage = hand::see("Btn_Back");
        // A new hero shows himself until somebody taps.
        if (!hand::tap(heroPage && heroPage->shown() ? "Btn_Back" : "BackBtn")) hand::tap(kBeside);
        hand::wait(1);
        const Guide* guide = GuideRun::running();
        if (!guide) continue;
        EXPECT_TRUE(led.insert(guide->Step).second) << "guide " << guide->Step << " came twice";
        EXPECT_EQ(pupil.follow(), static_cast<int>(guide->FlagLst.size()) - 1) << "guide " << guide->Step;
    }
    EXPECT_EQ(led, (std::set{21, 22, 23, 24, 25, 31, 32, 33, 34}));
}

TEST(Tutorial, LetsNothingBeTouchedButWhatItPointsAt) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    enter(play, {9});
    hand::tap(kBeside);
    hand::wait(0.5);
    const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
    ASSERT_TRUE(arrow && arrow->window());
    for (const Vec2 beside :
         {Vec2{900, 44}, Vec2{60, 600}, Vec2{arrow->window()->right() + 3, arrow->window()->center().y}})
        hand::tap(beside);
    hand::wait(5);  // touches alone never end a guide
    EXPECT_EQ(SceneM::getCurrCCSUIName(), "");
    ASSERT_TRUE(GuideRun::running());
    hand::tap(arrow->window()->center());
    hand::wait(0.5);
    EXPECT_EQ(SceneM::getCurrCCSUIName(), "uiArena");
}

TEST(Tutorial, SurvivesTwoFastTaps) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    enter(play, {10});
    hand::tap(kBeside);
    hand::wait(0.5);
    const Vec2 menu = getComponent<UIGGArrow>(SceneM::curScene())->window()->center();
    hand::tap(menu);
    hand::tap(menu);
    hand::wait(6);
    ASSERT_TRUE(GuideRun::running());
    EXPECT_TRUE(hand::shows("UIMainMenu/Role"));
}

TEST(Tutorial, BeginsAgainWhenThePlayerWasTakenOutOfTheWindow) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, {16});
    hand::tap(kBeside);
    hand::wait(0.5);
    hand::tap(getComponent<UIGGArrow>(SceneM::curScene())->window()->center());
    hand::wait(0.5);
    ASSERT_TRUE(GuideRun::running()->shown().InOutFlag);
    SceneM::run("mainScene");
    hand::wait();
    ASSERT_TRUE(Playground::inGame());
    hand::wait(1);
    ASSERT_TRUE(GuideRun::running());
    EXPECT_EQ(GuideRun::running()->Idx, 2) << "the first hint is on the screen";
    EXPECT_EQ(Pupil(player).follow(), 7);
}

TEST(Tutorial, LetsPeopleSpeakBeforeAFightOnce) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    play.enterAsVeteran(5, {{"Guide", only(18)}});
    int fights = 0;
    const auto begin = [&fights] { StoryTalk::createInstanceDialog(1, false, 1, [&fights] { ++fights; }); };
    begin();
    hand::wait(0.1);
    EXPECT_TRUE(UIGGdialogue::onScene().isOpen());
    EXPECT_EQ(fights, 0);
    for (int taps = 0; taps < 5 && fights == 0; ++taps) hand::tap(kBeside);
    EXPECT_EQ(fights, 1);
    begin();
    EXPECT_EQ(fights, 2);
}

TEST(Tutorial, IsSilentWhenSwitchedOff) {
    Playground play({{"GAME_GUIDE", false}}, "EN");
    play.enter({{"Guide", Value(Value::List(kGuides, Value(0)))}});
    hand::wait(1);
    EXPECT_FALSE(GuideRun::running());
    EXPECT_FALSE(GameGuideM::isDue());
}
