#include "effects/HeroGrowth.h"
#include "engine/EditBox.h"
#include "engine/Touch.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "menu/GameGuideM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "tutorial/GuideRun.h"
#include "tutorial/StoryTalk.h"
#include "tutorial/UIGGArrow.h"
#include "tutorial/UIGGdialogue.h"
#include "tutorial/tests/Follow.h"
#include "uikit/ScrollNotify.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using Account = localworld::Player;

constexpr int kGuides = 25, kWitch = 37;
constexpr Vec2 kBeside{480, 100};

/// What the server says of a player who needs these guides only.
Value only(std::initializer_list<int> guides) {
    constexpr int kFirstByOccasion = 21;
    Value::List all(kGuides, Value(1));
    for (const int guide : guides)
        all[static_cast<std::size_t>(guide - 1)] = guide < kFirstByOccasion ? Guide::Pending : Guide::Triggered;
    return Value(std::move(all));
}

/// The next guide may begin at once, or when he comes back to the main city.
void comeBackToTheCity() {
    BlindPlayer::rest();
    if (GuideRun::running()) return;
    SceneM::run("mainScene");
    hand::wait();
    EXPECT_TRUE(Playground::inGame());
    BlindPlayer::rest();
}

/// A player who does what he is told, and nothing else: he reads, and touches the middle of each bright place. Where
/// the guide leaves him alone, he plays on.
class Pupil {
public:
    explicit Pupil(Account& player) : playing_(player) { playing_.hasSeenAFight = true; }

    /// Follows the running guide until it ends, and says whether he saw all of its hints.
    bool follow() {
        constexpr int kPatience = 300;  // deeds
        const Guide* guide = GuideRun::running();
        std::set<int> lost;
        for (int deeds = 0; guide && GuideRun::running() == guide && deeds < kPatience; ++deeds) {
            lastHint_ = guide->shown().Name;
            const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
            const bool cut = badLine && arrow && arrow->window() && lost.insert(guide->Idx).second;
            if (cut)
                EXPECT_TRUE(badLine->loseAnswerTo([&] { act(guide->shown()); }));
            else
                act(guide->shown());
            BlindPlayer::rest();
        }
        return guide && GuideRun::running() != guide && guide->isAtEnd();
    }

    /// Follows all guides, one after the other. Gives their numbers, up to the first that he couldn't follow to its
    /// end.
    std::vector<int> followAll() {
        std::vector<int> led;
        for (; const Guide* guide = GuideRun::running(); comeBackToTheCity()) {
            if (guide->leftOut > 0) wentOnInside.push_back(guide->Step);
            if (!follow()) {
                ADD_FAILURE() << "guide " << guide->Step << " ended at its hint \"" << lastHint_
                              << "\". An arrow needs a place, and a screen that reports it";
                break;
            }
            led.push_back(guide->Step);
        }
        return led;
    }
    std::vector<int> wentOnInside;  // the guides that began in the window of the one before
    Playground* badLine = nullptr;  // where he loses the connection whenever he does something for the first time

private:
    static void expectArrow() {
        constexpr double kComes = 0.5;  // seconds
        hand::wait(kComes);
        const Node* pointer = hand::see("GuidePointer");
        if (!pointer) return;
        const Node& arrow = *pointer->children().back();
        EXPECT_TRUE(stage::visibleArea().contains(arrow.worldPosition())) << "the player doesn't see the arrow";
    }

    void act(const GuideHint& hint) {
        if (SceneM::getCurSceneName() != "mainScene") {
            playing_.play(1);
            return;
        }
        const auto* arrow = getComponent<UIGGArrow>(SceneM::curScene());
        if (const Node* go = hand::see("GoBtn"); go && go->shown()) {
            hand::tap("GoBtn");
            return;
        }
        const bool speaks = UIGGdialogue::onScene().isOpen();
        EXPECT_FALSE(speaks && hand::see(kCelebration)) << "words over a celebration";
        if (speaks || hint.ContextType == GuideHint::Line || hint.ContextType == GuideHint::TextArrow)
            return hand::tap(kBeside);
        if (hand::see("UIGGCreateName")) {
            hand::tap("OkBtn");
        } else if (arrow && arrow->window()) {
            const Vec2 at = arrow->window()->center();
            expectArrow();
            hint.ContextType == GuideHint::Hand ? hand::drag(at, at - Vec2{200, 0}, 0.4) : hand::tap(at);
        } else if (hint.ContextType == GuideHint::Other) {
            playing_.play(1);
        }
    }

    BlindPlayer playing_;
    std::string lastHint_;
};

std::map<int, int>& placesOf(Account& player) {
    return player.lineups[static_cast<int>(localworld::Formation::Normal)].heroes;
}

/// Enters as a veteran who needs these guides only, and whom the function has changed.
Account& enter(
    Playground& play, int level, std::initializer_list<int> guides,
    const std::function<void(Account&)>& change = [](Account&) {}) {
    Account& player = play.enterAs([&](Account& one) {
        makeVeteran(one, level);
        one.set("Guide", only(guides));
        change(one);
    });
    BlindPlayer::rest();
    return player;
}

}  // namespace

// A guide comes to its end only when each arrow points at what the guide waits for, and each screen reports it.

TEST(Tutorial, LeadsANewPlayerFromTheStoryToHisFirstWeapon) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = play.enterAsNewcomer();
    BlindPlayer::rest();
    EXPECT_EQ(Pupil(player).followAll(), (std::vector{1, 2, 3, 4, 5, 6}));
    EXPECT_NE(player["DispName"].text(), "");
    EXPECT_EQ(PlayerM::getName(), player["DispName"].text());
    for (int guide = 1; guide <= 6; ++guide)
        EXPECT_EQ(player["Guide"][guide - 1], Value(1)) << "the server doesn't know of " << guide;

    bool fights = false;
    StoryTalk::createInstanceDialog(1, false, 1, [&fights] { fights = true; });
    EXPECT_TRUE(fights) << "what is said before the first fight is said a second time, or wasn't said before it";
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
        EXPECT_TRUE(pupil.follow()) << "guide " << guide->Step;
    }
    EXPECT_EQ(led, (std::set{21, 22, 23, 24, 25, 31, 32, 33, 34}));
}

TEST(Tutorial, LeadsToNobodyWhoHasJoinedInTheTavernMeanwhile) {
    constexpr int kCallHero = 22;
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, 20, {}, [](Account& one) {
        one.heroes.erase(kWitch);
        one.souls.clear();
        one.set("Stars", Value::object({{"3", 3}, {"4", 3}}));  // nobody else waits in the tavern
        Value::List guides(kGuides, Value(Guide::Done));
        guides[kCallHero - 1] = Guide::Pending;
        one.set("Guide", Value(std::move(guides)));
    });
    player.set("TaskLines", {{"1", 4}});  // the next task brings her souls
    MenuM::clickMenu(MenuM::eMenu_Pub);
    BlindPlayer::rest();
    EXPECT_EQ(player["Guide"][kCallHero - 1], Value(Guide::Triggered));
    hand::tap("Btn_StarOk");
    BlindPlayer::rest();
    ASSERT_TRUE(player.heroes.contains(kWitch));
    hand::tap("Img_GainHero");
    hand::tap("BackBtn");
    BlindPlayer::rest();
    EXPECT_FALSE(GuideRun::running());
}

TEST(Tutorial, LeadsThroughAllFeatures) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, 28, {7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18}, [](Account& one) {
        for (auto& [id, hero] : one.heroes)
            for (auto& [slot, piece] : hero.gear) piece.level = 0;
        one.runes.clear();
        for (auto& [formation, lineup] : one.lineups) lineup.runes.clear();
    });
    Pupil pupil(player);
    EXPECT_EQ(pupil.followAll(), (std::vector{7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18}));
    EXPECT_EQ(pupil.wentOnInside, (std::vector<int>{GameGuideM::RuneB, GameGuideM::Inlay}));
}

/// These guides go on in the window of the guide before them, unless that one was done at another time.
TEST(Tutorial, ShowsTheWayToAWindowThatIsntOpen) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    EXPECT_EQ(Pupil(enter(play, 28, {3, 13, 17})).followAll(), (std::vector{3, 13, 17}));
}

TEST(Tutorial, LeadsToWhatAnOccasionAllows) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Pupil pupil(enter(play, 20, {21, 22, 23, 24, 25}, [](Account& one) {
        one.heroes.erase(kWitch);
        one.souls[kWitch] = 100;
        placesOf(one).erase(std::prev(placesOf(one).end()));
    }));
    EXPECT_EQ(pupil.followAll(), (std::vector{21, 22, 23, 24, 25}));
}

/// He has neither stamina nor money, no free place in his line-up, and a rune that can't grow at his level.
TEST(Tutorial, LetsThePlayerGoWhenHeCantDoWhatItAsksFor) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, 28, {8, 11, 12, 23}, [](Account& one) {
        one.addStamina(-one.stamina());
        one.set("Coin", 0);
        one.set("Gold", 0);
    });
    Pupil pupil(player);
    for (const int guide : {8, 11, 12, 23}) {
        ASSERT_TRUE(GuideRun::running()) << "guide " << guide << " didn't begin";
        EXPECT_EQ(GuideRun::running()->Step, guide);
        EXPECT_FALSE(pupil.follow());
        EXPECT_FALSE(GuideRun::running());
        EXPECT_FALSE(hand::see("GuidePointer"));
        EXPECT_TRUE(touches::enabled());
        EXPECT_TRUE(MainCityM::getMoveCity());
        comeBackToTheCity();
    }
    EXPECT_FALSE(GuideRun::running()) << "one came back before the next log-in";
}

/// Somebody who has just advanced wears nothing.
TEST(Tutorial, ShowsHowAGemIsSetWhereOneCanBeSet) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, 28, {17, 18}, [](Account& one) {
        const std::map<int, int>& places = placesOf(one);
        for (auto& [id, hero] : one.heroes)
            if (id != places.rbegin()->second) hero.gear.clear();
    });
    EXPECT_EQ(Pupil(player).followAll(), (std::vector{17, 18}));
}

TEST(Tutorial, WaitsWithTheLessonAboutGemsUntilSomebodyIsDressed) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    std::map<int, localworld::Piece> gear;
    Account& player = enter(play, 28, {17, 18}, [&gear](Account& one) {
        gear = one.heroes.at(placesOf(one).begin()->second).gear;
        for (auto& [id, hero] : one.heroes) hero.gear.clear();
    });
    EXPECT_EQ(Pupil(player).followAll(), std::vector{18});
    player.heroes.at(placesOf(player).begin()->second).gear = gear;
    comeBackToTheCity();
    ASSERT_TRUE(GuideRun::running());
    EXPECT_EQ(GuideRun::running()->Step, 17);
}

TEST(Tutorial, WhoTapsThroughTheTalksStillChoosesHisName) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = play.enterAsNewcomer();
    BlindPlayer::rest();
    constexpr Vec2 kOk{480, 295};
    const auto tapOn = [&](int taps) {
        for (int i = 0; i < taps; ++i) {
            hand::tap(kOk);
            hand::wait(0.4);
        }
    };
    for (int taps = 0; taps < 40 && !hand::see("UIGGCreateName"); ++taps) tapOn(1);
    tapOn(2);
    EXPECT_TRUE(hand::see("UIGGCreateName"));
    EXPECT_EQ(player["DispName"].text(), "");
    tapOn(3);  // he has seen the window by now
    EXPECT_FALSE(hand::see("UIGGCreateName"));
    EXPECT_NE(player["DispName"].text(), "");
}

/// The server has taken the name, so any other one would cost diamonds.
TEST(Tutorial, TheFirstNameIsFreeEvenWhenItsAnswerNeverComes) {
    for (const bool timesOut : {false, true}) {
        SCOPED_TRACE(timesOut ? "the server is silent" : "the connection breaks");
        Playground play({{"GAME_GUIDE", true}}, "EN");
        Account& player = play.enterAsNewcomer();
        BlindPlayer::rest();
        for (int lines = 0; lines < 10 && !hand::see("UIGGCreateName"); ++lines) {
            hand::tap(kBeside);
            BlindPlayer::rest();
        }
        const int diamonds = player["Gold"].integer();
        const Vec2 inText = hand::see("UIGGCreateName/NameBox")->worldPosition() - Vec2{90, 0};
        const auto type = [inText](const char* text) {
            for (int taps = 0; taps < 2; ++taps) hand::tap(inText);
            EditBox::type(text);
            hand::tap(kBeside);  // takes the focus away
        };
        if (!timesOut) {
            type("Ro");
            type("wan");
        }
        const std::string name = hand::read("UIGGCreateName/NameBox");
        EXPECT_EQ(name == "Rowan", !timesOut) << "he types over the suggested name, and goes on with his own";
        if (timesOut) {
            play.servers.first.faults.drop = true;
            hand::tap("UIGGCreateName/OkBtn");
            ASSERT_TRUE(hand::waitFor([] { return hand::reads("The server didn't answer"); }, 16));
            play.servers.first.faults.drop = false;
            hand::tap("SystemDlg/OkBtn");
            ASSERT_TRUE(Playground::inGame());
            hand::wait(1);
        } else {
            ASSERT_TRUE(play.loseAnswerTo("UIGGCreateName/OkBtn"));
        }
        EXPECT_FALSE(hand::see("UIGGCreateName"));
        EXPECT_EQ(player["DispName"].text(), name);
        EXPECT_EQ(PlayerM::getName(), name);
        EXPECT_EQ(player["Gold"].integer(), diamonds);
        EXPECT_EQ(PlayerM::getGold(), diamonds);
        EXPECT_TRUE(hand::reads("What a name!"));
    }
}

TEST(Tutorial, LetsOneTouchThroughWhereItPoints) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    enter(play, 11, {10});
    ASSERT_TRUE(followTo("Menu"));
    const Rect menu = getComponent<UIGGArrow>(SceneM::curScene())->window().value();
    for (const Vec2 beside : {Vec2{900, 300}, Vec2{60, 600}, Vec2{menu.x - 3, menu.center().y}}) hand::tap(beside);
    for (int i = 0; i < 10; ++i) BlindPlayer::rest();  // touches alone never end a guide
    EXPECT_EQ(SceneM::getCurrCCSUIName(), "");
    ASSERT_TRUE(GuideRun::running());
    hand::tap(menu.center());
    hand::tap(menu.center());
    for (int i = 0; i < 10; ++i) BlindPlayer::rest();
    ASSERT_TRUE(GuideRun::running());
    EXPECT_TRUE(hand::shows("UIMainMenu/Role"));
}

TEST(Tutorial, KeepsThePlayerOnTheMapWhileItsLockBreaks) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    enter(play, 9, {GameGuideM::Elite});
    NotificationCenter::postEvent(TeamLvUp{});  // he has come to this level just now
    ASSERT_TRUE(followTo("Campaign"));
    hand::tap(getComponent<UIGGArrow>(SceneM::curScene())->window()->center());
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("Chapter2/PreShowCell1/ShBtn"); }));
    const Vec2 stronghold = hand::see("Chapter2/PreShowCell1/ShBtn")->worldCenter();
    for (int taps = 0; taps < 10; ++taps) {
        hand::tap(stronghold);
        hand::wait(0.1);
    }
    EXPECT_FALSE(SceneM::isOpen("UIShContent"));
    EXPECT_TRUE(hand::shows("GuidePointer"));
}

TEST(Tutorial, SpeaksOfAStrongerPieceOnceItIsForged) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    enter(play, 5, {GameGuideM::Intensify}, [](Account& one) {
        for (auto& [id, hero] : one.heroes)
            for (auto& [slot, piece] : hero.gear) piece.level = 0;
    });
    ASSERT_TRUE(followTo("Strengthen"));
    const std::string before = hand::read("uiSmithy/SmInShowPlane6/Attribute1/OriginalLabel");
    hand::tap("uiSmithy/BtnIntensify");
    ASSERT_TRUE(hand::waitFor([] { return UIGGdialogue::onScene().isOpen(); }, 10));
    EXPECT_NE(hand::read("uiSmithy/SmInShowPlane6/Attribute1/OriginalLabel"), before);
}

TEST(Tutorial, BeginsAgainWhenThePlayerWasTakenOutOfTheWindow) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, 25, {16});
    ASSERT_TRUE(followTo("FuseTab"));
    SceneM::run("mainScene");
    hand::wait();
    ASSERT_TRUE(Playground::inGame());
    BlindPlayer::rest();
    ASSERT_TRUE(GuideRun::running());
    EXPECT_EQ(GuideRun::running()->Idx, 2) << "the first hint is on the screen";
    EXPECT_TRUE(Pupil(player).follow());
}

TEST(Tutorial, LeavesTheCityItsBonusesAndMakesRoomForItsOwnWords) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    enter(play, 11, {GameGuideM::Stadium});
    SceneM::run("mainScene");  // as after a fight
    hand::wait();
    ASSERT_TRUE(Playground::inGame());
    BlindPlayer::rest();
    ASSERT_TRUE(UIGGdialogue::onScene().isOpen());
    EXPECT_TRUE(hand::shows("UIPrivilege"));
    ScrollNotify::PushScrollNotify("A dragon!");
    NotificationCenter::postEvent(msgid_P_GS_ROTATE_NTF);
    hand::wait(1);
    EXPECT_TRUE(hand::shows("OverWindows/Strip"));
}

/// Panels close when the connection is lost, and what the server has done by then can't be done twice.
TEST(Tutorial, GoesOnAfterEachLostConnection) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Pupil pupil(enter(play, 28, {10, 11, 17, 24}, [](Account& one) {
        grant(one, {{localworld::Kind::Hero, 1, kWitch}});
    }));
    pupil.badLine = &play;
    EXPECT_EQ(pupil.followAll(), (std::vector{10, 11, 17, 24}));
}

TEST(Tutorial, NeverAsksForWhatIsPaidAlreadyWhenTheAnswerGotLost) {
    const struct {
        int guide;
        const char *hint, *purse;
    } cases[] = {{GameGuideM::Shop, "Buy", "Coin"},
                 {GameGuideM::Skill, "SkillUp", "Coin"},
                 {GameGuideM::Intensify, "Strengthen", "Coin"},
                 {GameGuideM::RuneA, "ConfirmRune", "RuneExp"}};
    for (const auto& [guide, hint, purse] : cases) {
        SCOPED_TRACE(hint);
        Playground play({{"GAME_GUIDE", true}}, "EN");
        Account& player = enter(play, 28, {guide}, [](Account& one) {
            for (auto& [id, hero] : one.heroes)
                for (auto& [slot, piece] : hero.gear) piece.level = 0;
            one.runes.clear();
        });
        const int before = player[purse].integer();
        ASSERT_TRUE(followTo(hint));
        const Vec2 pointedAt = getComponent<UIGGArrow>(SceneM::curScene())->window().value().center();
        ASSERT_TRUE(play.loseAnswerTo([pointedAt] { hand::tap(pointedAt); }));
        const int paid = player[purse].integer();
        EXPECT_LT(paid, before);
        EXPECT_TRUE(Pupil(player).follow());
        EXPECT_EQ(player[purse].integer(), paid);
    }
}

/// What an answer would have shown doesn't come any more, but the next guide does.
TEST(Tutorial, NeverLeavesANewPlayerAloneAfterALostConnection) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Pupil pupil(play.enterAsNewcomer());
    pupil.badLine = &play;
    for (int guide = 1; guide <= 6; ++guide) {
        BlindPlayer::rest();
        ASSERT_TRUE(GuideRun::running()) << "after guide " << guide - 1;
        EXPECT_EQ(GuideRun::running()->Step, guide);
        pupil.follow();
    }
}

/// Nothing of the guide may stand before the next player of this device, who needs none.
TEST(Tutorial, EndsWithALogOutAtAnyMoment) {
    Playground play({{"GAME_GUIDE", true}}, "EN");
    Account& player = enter(play, 28, {17});
    for (const char* hint : {"", "Smithy", "PieceForGem", "SetGem"}) {
        ASSERT_TRUE(followTo(hint)) << hint;
        for (const bool isLed : {false, true}) {
            NetController::above().logOut();
            EXPECT_FALSE(GuideRun::running());
            EXPECT_FALSE(hand::see("GuidePointer"));
            ASSERT_TRUE(Playground::atLogIn());
            player.set("Guide", isLed ? only({17}) : only({}));
            hand::tap("loginLoginBtn");
            ASSERT_TRUE(Playground::inGame());
            BlindPlayer::rest();
            EXPECT_EQ(GuideRun::running() != nullptr, isLed) << "hint " << hint;
            EXPECT_EQ(hand::see("UIGGdialogue") != nullptr, isLed) << "hint " << hint;
            EXPECT_FALSE(hand::see("GuidePointer")) << "hint " << hint;
            EXPECT_TRUE(touches::enabled());
            EXPECT_TRUE(isLed || MainCityM::getMoveCity());
        }
    }
}
