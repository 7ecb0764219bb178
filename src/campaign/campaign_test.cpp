#include "campaign/Journey.h"
#include "campaign/JourneyM.h"
#include "campaign/UIShContentController.h"
#include "campaign/UIShMapController.h"
#include "db/DB.h"
#include "effects/CAFlashingStars.h"
#include "engine/PageView.h"
#include "framework/Audio.h"
#include "framework/functions.h"
#include "localworld/Handlers.h"
#include "localworld/Lineups.h"
#include "localworld/Rewards.h"
#include "localworld/Strongholds.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

/// Rows of a type with so many chapters. Each chapter opens at ten times its number; `closed` has no strongholds.
std::vector<Value> rows(int chapters, const std::vector<int>& closed) {
    std::vector<Value> all;
    for (int id = 1; id <= chapters * kPlaces; ++id) {
        const bool stop = std::ranges::find(closed, id) != closed.end();
        all.push_back({{"Idx", id}, {"EnterLevel", siteOf(InTypeId{id}).chapter * 10}, {"Stop", stop ? 1 : 0}});
    }
    return all;
}

std::vector<int> from(int first, int last) {
    std::vector<int> all;
    for (int id = first; id <= last; ++id) all.push_back(id);
    return all;
}

/// Answers requests of one kind in its own way, as long as it lives.
class Answering {
public:
    Answering(int request, localworld::Handler handler) : request_(request), usual_(localworld::findHandler(request)) {
        localworld::addHandler(request, handler);
    }
    ~Answering() { localworld::addHandler(request_, usual_); }

private:
    const int request_;
    const localworld::Handler usual_;
};

class CampaignTest : public testing::Test {
protected:
    CampaignTest() : play_({}, "EN") {}

    /// The player has won the first strongholds of the ordinary type, with these stars.
    localworld::Player& enter(const std::vector<int>& stars, Playground::Entries more = {}) {
        return play_.enterAs(
            [&](localworld::Player& player) {
                player.set("Level", 30);
                for (std::size_t i = 0; i < stars.size(); ++i) win(player, static_cast<int>(i) + 1, stars[i]);
            },
            more);
    }
    static void win(localworld::Player& player, int idx, int stars) {
        localworld::win(player, DB::getTable("instanceprop").find("Idx", idx), stars);
    }
    static void openMap(const Value& params = {}) {
        JourneyM::enter(params);
        ASSERT_TRUE(hand::waitFor([] { return hand::see("UIStrongholdMap"); }));
        hand::wait(0.5);
    }
    static void openStronghold(int idx) {
        openMap({{"nType", idx}});
        const Site site = siteOf(Idx{idx});
        ASSERT_TRUE(hand::tap(fmt::format("Chapter{}/PreShowCell{}/ShBtn", site.chapter, site.place)));
        hand::wait(0.1);
    }

    Playground play_;
};

}  // namespace

TEST(Journey, OpensWhatComesNextAndCountsTheRestAsDone) {
    struct Case {
        const char* what;
        std::vector<int> closed;
        int won, level;
        int chapters;               // that are open
        int chapter, next, passed;  // of one of them
    };
    const Case cases[] = {
        {"nothing won", {}, 0, 10, 1, 1, 1, 0},
        {"the first chapter waits for its level", {}, 0, 9, 0, 1, 10, 0},
        {"within a chapter", {}, 13, 20, 2, 2, 4, 3},
        {"a closed slot is skipped", {14, 15}, 13, 20, 2, 2, 6, 3},
        {"the next chapter waits for its level", {}, 20, 29, 2, 2, 10, 10},
        {"the next chapter opens", {}, 20, 30, 3, 3, 1, 0},
        {"all is won", {}, 40, 99, 4, 4, 10, 10},
        {"the rest of the chapter is closed", {19, 20}, 18, 30, 3, 3, 1, 0},
        {"and counts as done", {19, 20}, 18, 30, 3, 2, 10, 10},
        {"but the level holds the next one back", {19, 20}, 18, 29, 2, 2, 10, 10},
        {"a whole chapter is closed", from(19, 30), 18, 40, 4, 4, 1, 0},
        {"and counts as done as well", from(19, 30), 18, 40, 4, 3, 10, 10},
        {"it opens for its level only", from(19, 30), 18, 25, 2, 2, 10, 10},
        {"nothing is left", from(36, 40), 35, 99, 4, 4, 5, 5},
    };
    for (const Case& one : cases) {
        Journey journey(JourneyType::Ordinary, rows(4, one.closed));
        Value won = Value::list();
        for (int id = 1; id <= one.won; ++id) won.push({{"ID", id}, {"Score", 3}});
        journey.read({{"InsInfo", won}});
        EXPECT_EQ(journey.getUnlockChapterNum(one.level).chapters, one.chapters) << one.what;
        EXPECT_EQ(journey.getLocalChLevelId(one.chapter, one.level), one.next) << one.what;
        EXPECT_EQ(journey.getPassLevel(one.chapter), one.passed) << one.what;
    }
}

TEST(Journey, PagesAreFilledFromTheShownOneOutward) {
    EXPECT_EQ(UIShMapController::countTextureLst(2, 5), (std::vector{2, 1, 3, 4, 5}));
    EXPECT_EQ(UIShMapController::countTextureLst(4, 5), (std::vector{4, 3, 5, 2, 1}));
    EXPECT_EQ(UIShMapController::countTextureLst(0, 0), std::vector<int>{});
}

TEST_F(CampaignTest, APageIsFullWhenItIsTurnedTo) {
    enter(std::vector(40, 3), {{"Level", 60}});
    openMap({{"nType", 41}});
    const auto isFull = [](int chapter) {
        return hand::see(fmt::format("Chapter{}/PreShowCell{}", chapter, kPlaces)) != nullptr;
    };
    EXPECT_FALSE(isFull(1)) << "its picture would take memory, though it is far away";
    for (int chapter = 5; chapter > 1; --chapter) {
        EXPECT_TRUE(isFull(chapter - 1)) << chapter;
        hand::tap("ShmLeftBtn");
        hand::wait(0.35);
    }
    EXPECT_TRUE(hand::shows("Chapter1"));
}

TEST_F(CampaignTest, AChestIsGivenOnceAndItsContentArrives) {
    localworld::Player& player = enter({3, 3, 3, 3, 2, 1});
    openMap();
    EXPECT_EQ(hand::read("Chapter1/StarNum"), "15/30");
    const int coins = PlayerM::getCoin();
    hand::tap("Chapter1/MapBox1");
    hand::wait(0.1);
    hand::tap("btnReceive");
    hand::wait(0.5);
    EXPECT_FALSE(hand::see("uiShPSRController"));
    EXPECT_GT(PlayerM::getCoin(), coins);
    EXPECT_EQ(PlayerM::getCoin(), player["Coin"].integer());
    hand::tap("Chapter1/MapBox1");
    hand::wait(0.1);
    EXPECT_FALSE(hand::see("btnReceive")->enabled());
}

TEST_F(CampaignTest, AChestWhoseAnswerGotLostIsKnownAsTaken) {
    localworld::Player& player = enter({3, 3, 3, 3, 3});
    openMap();
    player.set("Chests", {{"39001", 1}});
    const int coins = PlayerM::getCoin();
    hand::tap("Chapter1/MapBox1");
    hand::wait(0.1);
    hand::tap("btnReceive");
    hand::wait(0.5);
    EXPECT_TRUE(hand::reads(getTips(errcode::instance_box_received)));
    EXPECT_EQ(PlayerM::getCoin(), coins);
    EXPECT_EQ(JourneyM::journey().getMapBoxOpenInfo(1)[0], ChestState::Claimed);
}

TEST_F(CampaignTest, ARefusedTypeLeavesTheLoadedOneAsItIs) {
    enter({3, 3, 3, 3, 3});
    openMap();
    Answering refusing(msgid_P_OPINSTAB_REQ, [](const localworld::Request&, localworld::Player&) {
        return localworld::refusal(errcode::instance_not_open);
    });
    hand::tap("FunctionBtn2");
    hand::wait(0.5);
    EXPECT_EQ(JourneyM::journey().type(), JourneyType::Ordinary);
    EXPECT_EQ(JourneyM::getBypeMonsterIdx(), 1);  // by which attempts are priced
    EXPECT_TRUE(hand::see("FunctionBtn1/TextTop")->visible());
    EXPECT_EQ(JourneyM::journey().getMapBoxOpenInfo(1)[0], ChestState::Claimable);
}

TEST_F(CampaignTest, ChestsOfAnotherTypeAreNeverShown) {
    enter({3, 3, 3, 3, 3});
    openMap();
    Answering silent(msgid_P_OPINSTAB_REQ, [](const localworld::Request&, localworld::Player&) {
        return Value{{"InsInfo", Value::list()}};
    });
    hand::tap("FunctionBtn1");
    hand::wait(0.5);
    EXPECT_EQ(JourneyM::journey().getMapBoxOpenInfo(1)[0], ChestState::Claimable);
    hand::tap("FunctionBtn2");
    hand::wait(0.5);
    EXPECT_EQ(JourneyM::journey().type(), JourneyType::Elite);
    EXPECT_EQ(JourneyM::journey().getMapBoxOpenInfo(1)[0], ChestState::NotEarned);
}

TEST_F(CampaignTest, OnANewDayNobodyPaysForAttemptsThatHeHasAnyway) {
    localworld::Player& player = enter({1});
    const Value& stronghold = JourneyM::getDB(Idx{1});
    localworld::useAttempts(player, stronghold, localworld::attemptsLeft(player, stronghold));
    openStronghold(1);
    hand::tap("GoToBtn2");
    hand::wait(0.5);
    EXPECT_TRUE(SceneM::isOpen("UIPopupWin"));
    hand::tap("UIPopupWin/CancelBtn");
    timing::turn(14 * 3600);  // the server's midnight is over, and the client hasn't asked by itself yet
    hand::tap("GoToBtn2");
    hand::wait(0.5);
    EXPECT_FALSE(SceneM::isOpen("UIPopupWin"));
    EXPECT_EQ(hand::read("TimesLabel"), std::to_string(localworld::attemptsLeft(player, stronghold)));
}

TEST_F(CampaignTest, ANewLevelOpensOnTheMapWhatWaitedForIt) {
    localworld::Player& player = enter(std::vector(kPlaces, 3), {{"Level", 6}});
    openMap();
    EXPECT_TRUE(hand::shows("LockBtn2"));
    hand::tap("ShmRightBtn");
    EXPECT_TRUE(hand::reads(getTips("when_arrive_level_will_open", {7})));
    EXPECT_TRUE(hand::reads(getTips("every_fight_teaches")));
    player.set("Level", 20);
    localworld::tellTotals(player);
    hand::wait(1);
    EXPECT_FALSE(hand::shows("LockBtn2"));
    EXPECT_TRUE(hand::shows("Chapter1")) << "he stays where he looks";
    hand::tap("ShmRightBtn");
    hand::wait(1);
    EXPECT_TRUE(hand::shows("Chapter2"));
    hand::tap("ShmRightBtn");
    EXPECT_TRUE(hand::reads(getDispText(JourneyM::getDB(Idx{20}), "Name"))) << "the victory that is missing, no level";
}

TEST_F(CampaignTest, AStrongholdsWayBackLeadsToItsOwnChapter) {
    enter(std::vector(25, 3));
    openMap({{"nType", 26}});  // as after a fight
    hand::tap("ShmLeftBtn");
    hand::wait(1);
    hand::tap("Chapter2/PreShowCell4/ShBtn");
    hand::wait(0.5);
    hand::tap("GoBackBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::shows("Chapter2"));
    EXPECT_EQ(JourneyM::shown(), (Site{2, 4}));
}

/// The answers don't say which type they tell of.
TEST_F(CampaignTest, ATabThatIsChosenWhileTheMapAsksAnewShowsItsOwnStrongholds) {
    enter({3, 3, 3, 3, 3});
    openMap();
    play_.servers.first.faults.delay = 0.5;
    JourneyM::refresh();
    JourneyM::enter({{"nType", "Elite"}});
    hand::wait(2);
    EXPECT_EQ(JourneyM::journey().type(), JourneyType::Elite);
    EXPECT_FALSE(JourneyM::journey().won({1, 1}));
}

/// When the game was left meanwhile, something else was the last that it asked for, so the map isn't asked for again.
TEST_F(CampaignTest, AMapThatNeverCameLeavesTheOpenOneTrue) {
    enter({3, 3});
    openMap();
    ASSERT_TRUE(play_.loseAnswerTo([] {
        hand::tap("FunctionBtn2");
        hand::wait(0.2);
        BlindPlayer::sleep(5);
    }));
    int asked = 0;
    play_.servers.first.watch = [&](int request, const Value&) { asked += request == msgid_P_OPINSTAB_REQ; };
    NetController::askAgain();
    hand::wait(0.5);
    EXPECT_EQ(asked, 1);
}

TEST_F(CampaignTest, AStrongholdUnderASecondFingerDoesntOpenWhileAnotherTypeIsAskedFor) {
    enter({3, 3});
    openMap();
    const Node& other = *hand::see("Chapter1/PreShowCell1/ShBtn");
    const Vec2 there = other.worldCenter();
    play_.servers.first.faults.delay = 0.3;
    touches::begin(there, 1);
    hand::tap("FunctionBtn1");
    touches::end(there, 1);
    hand::wait(1);
    EXPECT_FALSE(SceneM::isOpen("UIShContent"));
}

TEST_F(CampaignTest, ASweepIsGivenWholeWhenItsWindowClosesEarly) {
    localworld::Player& player = enter({3, 3}, {{"VipLevel", 3}, {"Stamina", 100}});
    openStronghold(1);
    hand::tap("FunctionBtn1");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("UIThrQui"); }));
    hand::wait(0.6);
    EXPECT_FALSE(hand::see("UIThrQui/GoBackBtn")->visible());
    player.add("Gold", 600);  // a purchase arrives meanwhile
    localworld::tellTotals(player);
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(0.2);
    EXPECT_FALSE(hand::see("UIThrQui/GoBackBtn")->visible());
    SceneM::destroyCCSUI("UIThrQui");
    hand::wait(0.1);
    EXPECT_EQ(PlayerM::getCoin(), player["Coin"].integer());
    EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
    EXPECT_EQ(PlayerM::getExp(), player["Exp"].integer());
    EXPECT_EQ(PlayerM::getCurPhyStrength(), player.stamina());
    EXPECT_EQ(hand::read("TimesLabel"), "5");
}

TEST_F(CampaignTest, SweepsTellWhatHeroesReallyLearntAndTheNewPower) {
    localworld::Player& player = enter({3, 3}, {{"VipLevel", 3}, {"Stamina", 100}});
    openStronghold(1);
    const int power = PlayerM::getCurPower();
    hand::tap("FunctionBtn1");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("UIThrQui/GoBackBtn"); }));
    EXPECT_GT(PlayerM::getCurPower(), power);
    EXPECT_EQ(PlayerM::getCurPower(), localworld::powerOf(player));
    hand::tap("UIThrQui/GoBackBtn");
    localworld::Hero& hero = player.heroes.begin()->second;
    localworld::addExp(hero, 100000000, player["Level"].integer());
    hand::tap("FunctionBtn2");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("UIThrQui/GoBackBtn"); }));
    EXPECT_EQ(hand::read("HeroPanel1/HeroLabel"), getTips("experience_full"));
}

TEST_F(CampaignTest, ADoubleTapThatClosesASweepStartsNoFight) {
    enter({3, 3}, {{"VipLevel", 3}, {"Stamina", 100}});
    openStronghold(1);
    hand::tap("FunctionBtn2");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("UIThrQui/GoBackBtn"); }));
    const Vec2 close = hand::see("UIThrQui/GoBackBtn")->worldPosition();
    hand::tap(close);
    hand::wait(0.4);
    hand::tap(close);
    hand::wait(1);
    EXPECT_EQ(SceneM::getCurSceneName(), "mainScene");
    EXPECT_TRUE(SceneM::isOpen("UIShContent"));
}

TEST_F(CampaignTest, ASweepWithoutRewardsCanBeClosedAtOnce) {
    enter({3, 3}, {{"VipLevel", 3}, {"Stamina", 100}});
    openStronghold(1);
    Answering empty(msgid_P_ONHOOK_REQ, [](const localworld::Request&, localworld::Player&) {
        return Value{{"InsInfo", {{"ID", 1}, {"Score", 3}, {"CanChalNum", 9}}}};
    });
    hand::tap("FunctionBtn2");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("UIThrQui"); }));
    EXPECT_TRUE(hand::tap("UIThrQui/GoBackBtn"));
    hand::wait(0.1);
    EXPECT_FALSE(hand::see("UIThrQui"));
}

TEST_F(CampaignTest, NewStarsFlashOnTheirPageAlsoASingleOne) {
    for (const int stars : {1, 3}) {
        play_.world.players.clear();
        localworld::Player& player = enter({3});
        player.heroes.begin()->second.level = 30;
        openStronghold(2);
        static localworld::Handler decide = nullptr;
        decide = localworld::findHandler(msgid_P_INSB_REQ);
        std::optional<Answering> barely;
        if (stars == 1)
            barely.emplace(msgid_P_INSB_REQ, [](const localworld::Request& request, localworld::Player& fighter) {
                Value reply = decide(request, fighter), now = reply["InsInfo"];
                fighter.set("Stars", {{"1", 3}, {"2", 1}});
                return reply.set("InsInfo", now.set("Score", 1));
            });
        hand::tap("GoToBtn2");
        ASSERT_TRUE(hand::waitFor([] { return SceneM::getCurSceneName() == "battleScene"; }));
        SceneM::run("mainScene");
        ASSERT_TRUE(hand::waitFor([] { return SceneM::getCurSceneName() == "mainScene"; }));
        openMap({{"nType", 2}});

        const auto shown = [] {
            int count = 0;
            for (const auto& child : hand::see("Chapter1/PreShowCell2")->children())
                count += child->name() == "ShStar copy" && child->visible();
            return count;
        };
        EXPECT_EQ(shown(), 0);
        hand::wait(0.3);
        EXPECT_NE(getComponent<CAFlashingStars>(*hand::see("Chapter1")), nullptr);
        hand::wait(2);
        EXPECT_EQ(shown(), stars);
    }
}

TEST_F(CampaignTest, WhoHasNoAttemptsLeftIsOfferedMore) {
    enter({3, 3});
    openStronghold(1);
    Answering refusing(msgid_P_INSB_REQ, [](const localworld::Request&, localworld::Player&) {
        return localworld::refusal(errcode::chal_use_out);
    });
    hand::tap("GoToBtn2");
    hand::wait(0.3);
    EXPECT_TRUE(Audio::isMusicPlaying()) << "it goes on when no fight comes";
    EXPECT_TRUE(hand::reads(" 10 "));  // the price of the first purchase
}

TEST_F(CampaignTest, WhoMayNotSweepIsToldWhatItTakes) {
    localworld::Player& player = enter({3, 3}, {{"VipLevel", 1}});
    openStronghold(1);
    hand::tap("FunctionBtn1");
    hand::wait(0.5);
    EXPECT_TRUE(hand::reads(getTips("hook_level_limit", {3, 10})));
    hand::tap("FunctionBtn2");
    EXPECT_TRUE(hand::waitFor([] { return hand::see("UIThrQui"); }));
    EXPECT_EQ(PlayerM::getCurPhyStrength(), player.stamina());
}

TEST_F(CampaignTest, TheWayBackFromAStrongholdLeadsToTheMap) {
    enter({3, 3, 3});
    GameM::pushScene(MenuM::eMenu_GSet, {}, MenuM::eMenu_Battle);
    openStronghold(2);
    hand::tap("GoBackBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::see("UIStrongholdMap"));
    EXPECT_FALSE(hand::see("UIShContent"));
    EXPECT_EQ(JourneyM::shown(), (Site{1, 2}));
    EXPECT_EQ(GameM::getSceneStackNum(), 1);
    hand::tap("UIStrongholdMap/BackBtn");
    hand::wait(0.5);
    EXPECT_TRUE(hand::see("UIGameSet"));
}
