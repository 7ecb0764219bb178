#include "catalogue/HeroM.h"
#include "city/CityCaptain.h"
#include "city/CityPlanet.h"
#include "city/SysNoticeM.h"
#include "city/UIMainMenuController.h"
#include "city/UINoticeControl.h"
#include "city/UIPlayerInfoController.h"
#include "city/UISysNoticeController.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "engine/Sprite.h"
#include "framework/functions.h"
#include "localworld/Daily.h"
#include "localworld/Mail.h"
#include "login/LoginRequestM.h"
#include "login/SetM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "menu/TaskM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"
#include "uikit/MarkM.h"
#include "uikit/ScrollNotify.h"
#include "uikit/TeamLvM.h"
#include "uikit/UINoticeController.h"

#include <gtest/gtest.h>

#include <set>

namespace {

/// A player in the main city, whose features note what was opened.
class CityTest : public testing::Test {
protected:
    void enter(int level) {
        level > 1 ? play_.enterAsVeteran(level) : play_.enter();
        for (const char* id : {"Trip", "Stadium", "Smithy", "Bag"})
            MenuM::setOpener(id, [this, id](auto&) {
                opened_ = id;
                return true;
            });
        hand::wait(0.5);
    }
    ~CityTest() override {
        for (const char* id : {"Trip", "Stadium", "Smithy", "Bag"}) MenuM::setOpener(id, [](auto&) { return false; });
    }
    static CityPlanet& planet() {
        return *dynamic_cast<CityPlanet*>(hand::see("Smithy")->parent()->parent()->parent());
    }
    static Vec2 middleOf(const char* building) { return hand::see(building)->worldPosition(); }
    /// Adds all texts in a node.
    static void collect(const Node& node, std::string& texts) {
        if (const auto* label = dynamic_cast<const Label*>(&node)) texts += label->text() + "\n";
        for (const auto& child : node.children()) collect(*child, texts);
    }
    static float captainOnScreen() {
        return std::remainder(hand::see("Captain")->parent()->rotation() + planet().turned(), 360.0f);
    }

    Playground play_;
    std::string opened_;
};

}  // namespace

TEST_F(CityTest, ThePlanetTurnsWithinItsBoundsAndTheCaptainWalksBackToTheTop) {
    enter(1);
    EXPECT_EQ(planet().turned(), 60);
    hand::drag({100, 300}, {900, 300});
    EXPECT_EQ(planet().turned(), 60);
    hand::drag({900, 300}, {100, 300});
    EXPECT_NEAR(planet().turned(), 4, 0.01);
    EXPECT_GT(std::abs(captainOnScreen()), 10);
    hand::wait(2);
    EXPECT_NEAR(captainOnScreen(), 0, 0.01);
    for (int i = 0; i < 3; ++i) hand::drag({900, 300}, {100, 300});
    EXPECT_EQ(planet().turned(), -70);
}

TEST_F(CityTest, ATapOpensABuildingButADragOverItOrAClosedOneDoesNot) {
    enter(1);
    const Vec2 gate = middleOf("Trip");
    hand::drag(gate, gate + Vec2{11, 0});
    EXPECT_EQ(opened_, "");
    hand::tap(middleOf("Stadium"));
    EXPECT_EQ(opened_, "");
    hand::drag(middleOf("Trip"), middleOf("Trip") + Vec2{9, 20});
    EXPECT_EQ(opened_, "Trip");
    EXPECT_NEAR(hand::see("Captain")->parent()->rotation(), hand::see("Trip")->rotation(), 0.01);
}

TEST_F(CityTest, ACancelledTouchOnlyGivesTheBuildingItsSizeBack) {
    enter(30);
    Node &smithy = *hand::see("Smithy"), &shop = *hand::see("Shop");
    touches::begin(middleOf("Smithy"), 1);
    touches::begin(middleOf("Shop"), 2);
    EXPECT_GT(smithy.scale().x, 1);
    touches::cancelAll();
    EXPECT_EQ(opened_, "");
    EXPECT_EQ(smithy.scale().x, 1);
    EXPECT_EQ(shop.scale().x, 1);
    hand::tap(middleOf("Smithy"));
    EXPECT_EQ(opened_, "Smithy");
}

TEST_F(CityTest, ALevelTakesOffTheLocksOfAllThatItOpens) {
    enter(1);
    NotificationCenter::postEvent(TeamLvUp{.buildingID = 3, .playLv = 12});
    NotificationCenter::postEvent(UnlockBuilding{.buildingID = 3});
    hand::wait(0.1);
    hand::tap(middleOf("Stadium"));
    EXPECT_EQ(opened_, "Stadium");
    EXPECT_TRUE(MainCityM::buildingIsOpen(4));
    EXPECT_FALSE(hand::see("Bubble"));
}

TEST_F(CityTest, AClosedBuildingTellsItsLevelLongEnoughToReadIt) {
    enter(1);
    hand::tap(middleOf("Stadium"));
    hand::wait(1);
    EXPECT_TRUE(hand::reads(getTips("level_open", {MainCityM::getBuildingOpenLevel(3)})));
    hand::tap(middleOf("Smithy"));
    EXPECT_FALSE(hand::reads(getTips("level_open", {MainCityM::getBuildingOpenLevel(3)})));
    EXPECT_TRUE(hand::reads(getTips("level_open", {MainCityM::getBuildingOpenLevel(4)})));
    EXPECT_TRUE(hand::waitFor([] { return !hand::see("Bubble"); }));
}

TEST_F(CityTest, TheMenuUnfoldsAndItsDotShowsOnlyWhileItIsFolded) {
    enter(30);
    NotificationCenter::postEvent(OnTipNtfTask{{.show = true}});
    EXPECT_TRUE(MarkM::hasShowExclamation(*hand::see("ImageView_Menu")));
    for (int taps = 0; taps < 2; ++taps) hand::tap("ImageView_Menu");  // a double tap is meant as one
    hand::wait(0.4);
    EXPECT_FALSE(MarkM::hasShowExclamation(*hand::see("ImageView_Menu")));
    EXPECT_TRUE(MarkM::hasShowExclamation(*hand::see("UIMainMenu/Task")));
    hand::tap("UIMainMenu/Bag");
    EXPECT_EQ(opened_, "Bag");
    hand::wait(0.4);
    EXPECT_FALSE(hand::see("UIMainMenu/Task")->visible());
    EXPECT_TRUE(MarkM::hasShowExclamation(*hand::see("ImageView_Menu")));
}

TEST(MainMenu, NothingElseIsTouchedUntilTheChosenScreenIsThere) {
    Playground play;
    play.enterAsVeteran(30);
    const std::pair<const char*, const char*> screens[] = {{MenuM::eMenu_Task, "UITask"},
                                                           {MenuM::eMenu_Bag, "UIBagTab"},
                                                           {MenuM::eMenu_Emb, "UIEmbattle"},
                                                           {MenuM::eMenu_Role, "UIRole"},
                                                           {MenuM::eMenu_Soc, "UIFriend"}};
    std::string before = MenuM::eMenu_Soc;
    for (const auto& [entry, screen] : screens) {
        SCOPED_TRACE(entry);
        hand::tap("ImageView_Menu");
        hand::wait(0.4);
        const Node& other = *hand::see("UIMainMenu/" + before);
        const Vec2 there = other.worldCenter();
        play.servers.first.faults.delay = 1;
        touches::begin(there, 1);  // a second finger
        EXPECT_TRUE(hand::tap("UIMainMenu/" + std::string(entry)));
        touches::end(there, 1);
        EXPECT_TRUE(SceneM::isOpen(screen));
        EXPECT_FALSE(hand::tap(std::string(screen) + "/BackBtn"));
        play.servers.first.faults.delay = 0;
        hand::wait(2);
        EXPECT_TRUE(hand::tap(std::string(screen) + "/BackBtn"));
        hand::wait(1);
        EXPECT_FALSE(SceneM::isOpen(screen));
        before = entry;
    }
}

TEST_F(CityTest, ANameAndAPortraitAreTheServersWhenItAgrees) {
    enter(30);
    localworld::Player& player = play_.world.players.rbegin()->second;
    const int diamonds = player["Gold"].integer();
    hand::tap("ImageView_Bg");
    hand::tap("ChangeNameBtn");
    hand::tap("ConfirmBtn");  // an empty name goes nowhere
    hand::type("NameBox", "Rowan");
    hand::tap("ConfirmBtn");
    hand::wait(0.1);
    EXPECT_EQ(player["DispName"].text(), "Rowan");
    EXPECT_EQ(player["Gold"].integer(), diamonds - 100);
    EXPECT_EQ(PlayerM::getGold(), diamonds - 100);
    EXPECT_EQ(hand::read("NameLabel"), "Rowan");
    EXPECT_FALSE(hand::see("UIChangeName"));

    hand::tap("BtnChangeHead");
    hand::wait(0.1);
    hand::tap("Panel_Item#2");
    hand::wait(0.1);
    EXPECT_NE(PlayerM::getCaptainID(), 7);
    EXPECT_EQ(player["MHero"].integer(), PlayerM::getCaptainID());
    hand::tap("BtnChangeHead");
    hand::wait(0.1);
    EXPECT_TRUE(play_.loseAnswerTo("Panel_Item#1"));
    EXPECT_EQ(player["MHero"].integer(), PlayerM::getCaptainID());

    const int captain = PlayerM::getCaptainID();
    const Node* figure = hand::see("Figure")->children().front().get();
    hand::tap("BtnChangeHead");
    hand::wait(0.1);
    std::erase_if(player.heroes, [captain](const auto& one) { return one.first != captain; });
    hand::tap("Panel_Item#3");
    hand::wait(0.1);
    EXPECT_EQ(PlayerM::getCaptainID(), captain);
    EXPECT_EQ(hand::see("Figure")->children().front().get(), figure) << "a refused portrait changes nothing";
}

TEST_F(CityTest, ANameIsPaidOnceAndShownHoweverItsAnswerComes) {
    enter(30);
    localworld::Player& player = play_.world.players.rbegin()->second;
    const int diamonds = player["Gold"].integer();
    const auto ask = [](const char* name) {
        hand::tap("ImageView_Bg");
        hand::tap("ChangeNameBtn");
        hand::type("NameBox", name);
    };
    ask("Rowan");
    play_.servers.first.faults.delay = 18;
    hand::tap("ConfirmBtn");
    play_.servers.first.faults.delay = 0;
    EXPECT_TRUE(Playground::giveUpWaiting());
    hand::wait(4);
    EXPECT_EQ(PlayerM::getName(), "Rowan");
    EXPECT_EQ(PlayerM::getGold(), diamonds - 100);

    ask("Alder");
    ASSERT_TRUE(play_.loseAnswerTo("ConfirmBtn"));
    EXPECT_FALSE(hand::see("UIChangeName"));
    EXPECT_EQ(hand::read("NameLabel"), "Alder");
    EXPECT_EQ(PlayerM::getGold(), diamonds - 200);
    EXPECT_EQ(player["Gold"].integer(), diamonds - 200);
    hand::tap("TeambackBtn");
    hand::wait(0.5);

    ask("Hazel");
    play_.servers.first.faults.drop = true;
    hand::tap("ConfirmBtn");
    play_.servers.first.faults.drop = false;
    EXPECT_TRUE(Playground::giveUpWaiting());
    ask("Linden");
    hand::tap("ConfirmBtn");
    hand::wait(0.5);
    EXPECT_EQ(hand::read("NameLabel"), "Linden") << "the answer to Hazel never came";
}

TEST_F(CityTest, APortraitIsTheServersAlsoWhenItsAnswerComesLate) {
    enter(30);
    localworld::Player& player = play_.world.players.rbegin()->second;
    const auto offer = [] {
        hand::tap("ImageView_Bg");
        hand::tap("BtnChangeHead");
        hand::wait(0.5);
    };
    offer();
    play_.servers.first.faults.delay = 18;
    hand::tap("Panel_Item#2");
    play_.servers.first.faults.delay = 0;
    EXPECT_TRUE(Playground::giveUpWaiting());
    offer();
    hand::wait(4);
    EXPECT_NE(PlayerM::getCaptainID(), 7);
    EXPECT_EQ(PlayerM::getCaptainID(), player["MHero"].integer());
}

TEST_F(CityTest, BroadcastsRunThroughTheMarqueeTheOldestFirst) {
    enter(1);
    EXPECT_FALSE(hand::see("UIScrollNotice"));
    localworld::Player& player = play_.world.players.rbegin()->second;
    for (const char* news : {"$Tovo$ won\n", "$Mira#1,2#$ $lost"})
        player.tell(msgid_P_GS_ROTATE_NTF, Value::object({{"ErrCode", 0}, {"Content", news}}));
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(1);
    EXPECT_TRUE(hand::reads("Tovo") && hand::reads("won"));
    hand::wait(4);
    EXPECT_FALSE(hand::shows("Strip"));
    hand::wait(6);
    EXPECT_TRUE(hand::reads("Mira") && hand::reads("$lost"));
    hand::wait(5);
    EXPECT_FALSE(hand::see("UIScrollNotice"));
}

TEST_F(CityTest, BroadcastsMakeWayForWhatIsReadInWindowsAndInTheChat) {
    enter(30);
    play_.world.players.rbegin()->second.tell(
        msgid_P_GS_ROTATE_NTF, Value::object({{"ErrCode", 0}, {"Content", "$Tovo$ won the third fight"}}));
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(1);
    const auto height = [] { return hand::see("Strip")->worldPosition().y; };
    const float usual = height();
    for (const auto& [open, close] : {std::pair("Mail", "Button_ContentClose"), {"Button_Chat", "Button_Close"}}) {
        hand::tap(open);
        hand::wait(0.6);
        EXPECT_GT(height(), usual + 100) << open;
        hand::tap(close);
        hand::wait(0.6);
        EXPECT_EQ(height(), usual) << open;
    }
}

TEST_F(CityTest, AnAnnouncementIsReadBeforeTheGuidesBegin) {
    play_.servers.center.announcement = R"([{"t": "The boss wakes at noon.", "s": 20, "r": 255, "g": 255, "b": 255}])";
    Owner owner;
    int begun = 0;
    NotificationCenter::listen<FuncGuideTask>(owner, [&] { ++begun; });
    enter(1);
    EXPECT_TRUE(hand::reads("The boss wakes at noon."));
    EXPECT_EQ(begun, 0);
    hand::tap("NotConfirmBtn");
    hand::wait(0.1);
    EXPECT_EQ(begun, 1);

    // The same log-in shows it once.
    SceneM::run("mainScene");
    ASSERT_TRUE(hand::waitFor([&] { return begun == 2; }));
    EXPECT_FALSE(hand::see("UINotice"));
}

TEST_F(CityTest, BuildingsTellWhatWaitsThere) {
    enter(30);
    auto marked = [](const char* building) { return MarkM::hasShowExclamation(*hand::see(building)->find("Plate")); };
    hand::wait(0.2);
    EXPECT_TRUE(marked("Stadium") && marked("Tower") && marked("Smithy"));
    EXPECT_FALSE(marked("Rune"));
    NotificationCenter::postEvent(OnTipNtfRune{{.show = true}});
    EXPECT_TRUE(marked("Rune"));
    NotificationCenter::postEvent(CloseallTip{});
    EXPECT_TRUE(marked("Rune"));
    EXPECT_FALSE(marked("Tower"));
    hand::wait(0.2);
    EXPECT_TRUE(marked("Tower")) << "the city has asked again";

    localworld::Daily{"ArenaFights"}.add(play_.world.players.rbegin()->second, 5);
    NotificationCenter::postEvent(ExitGUI{});
    hand::wait(0.2);
    EXPECT_FALSE(marked("Stadium"));
    timing::turn(14 * 3600 + 60);  // a minute after midnight
    hand::wait(2);
    EXPECT_TRUE(marked("Stadium")) << "a new day has its own fights";
}

TEST_F(CityTest, ANewLevelTellsOfAllThatHasOpenedSinceTheLastOne) {
    struct Rise {
        int from, to;
        std::vector<std::string> told;  // in Chinese, as everything here
        int unlocks;                    // the building whose gates the city opens
    };
    const Rise rises[] = {{3, 4, {"铁匠铺"}, 4},
                          {5, 9, {"精英副本"}, 41},
                          {9, 12, {"竞技场", "技能学习"}, 3},
                          {9, 13, {"竞技场", "技能学习", "商店"}, 15},
                          {14, 17, {}, 0}};
    for (const auto& [from, to, told, unlocks] : rises) {
        SCOPED_TRACE(fmt::format("{} to {}", from, to));
        play_.world.players.clear();
        enter(from);
        for (int level = from + 1; level <= to; ++level) {
            PlayerM::setPlayLevel(level);
            TeamLvM::saveData({.TargetPlayerLevel = level});
        }
        EXPECT_EQ(GameM::getUnlockBuilding().buildingID, unlocks);
        TeamLvM::showTeamLvUp();
        hand::wait(2);
        std::string read;
        collect(*SceneM::getCCSUI("UITeamLvUp"), read);
        for (const char* name : {"铁匠铺", "精英副本", "竞技场", "技能学习", "商店", "神秘圣地"})
            EXPECT_EQ(read.find(name) != read.npos, std::ranges::count(told, name) > 0) << name;
    }
}

/// As after two fights of which the second began before the first had told of its level.
TEST_F(CityTest, LevelsThatWerentToldYetAreToldAsOneRise) {
    enter(8);
    for (const int level : {9, 10}) {
        PlayerM::setPlayLevel(level);
        TeamLvM::saveData(*TeamLvM::levelUpIn({{"BUpgradeLevel", level - 1},
                                               {"AUpgradeLevel", level},
                                               {"BUpgradeStrengthMax", 100 + level - 1},
                                               {"AUpgradeStrengthMax", 100 + level}}));
    }
    TeamLvM::showTeamLvUp();
    hand::wait(2);
    std::string read;
    collect(*SceneM::getCCSUI("UITeamLvUp"), read);
    for (const char* rise : {"\n8\n10\n", "\n108\n110\n"}) EXPECT_NE(read.find(rise), read.npos) << read;
}

TEST_F(CityTest, ALevelBeyondAllNumbersIsTheHighestOne) {
    const auto rise = TeamLvM::levelUpIn({{"BUpgradeLevel", 1}, {"AUpgradeLevel", 1e300}});
    ASSERT_TRUE(rise);
    EXPECT_EQ(rise->TargetPlayerLevel, Value::kMost);
}

TEST_F(CityTest, BonusesAndBroadcastsStayWhenAGuideClosesAllWindows) {
    enter(30);
    ScrollNotify::PushScrollNotify("A dragon!");
    NotificationCenter::postEvent(msgid_P_GS_ROTATE_NTF);
    SceneM::returnMainCCSUI();
    hand::wait(1);
    EXPECT_TRUE(hand::shows("UIPrivilege"));
    EXPECT_TRUE(hand::reads("dragon"));
}

/// Each day has its own charms, or none.
TEST_F(CityTest, TheBonusesOfADayMakeWayForThoseOfTheNext) {
    play_.world.isLively = true;
    enter(30);
    std::set<std::size_t> counts;
    for (int day = 0; day < 7; ++day) {
        timing::turn(24 * 3600);
        hand::wait(2);
        counts.insert(GameM::PlusLst().size());
        EXPECT_EQ(hand::shows("UIPrivilege/Cell1"), !GameM::PlusLst().empty());
        for (const auto& [type, bonus] : GameM::PlusLst()) EXPECT_TRUE(bonus.RestTime.running()) << type;
    }
    EXPECT_GT(counts.size(), 1u);
}

TEST_F(CityTest, TwoNewLevelsAreCelebratedOneAfterTheOther) {
    enter(29);
    std::vector<int> seen;
    for (int level : {30, 31}) {
        PlayerM::setPlayLevel(level);
        TeamLvM::saveData({.TargetPlayerLevel = level, .aftereFunc = [&, level](bool) { seen.push_back(level); }});
        TeamLvM::showTeamLvUp();
    }
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(seen.size(), static_cast<std::size_t>(i));
        hand::wait(4);
        hand::tap(Vec2{480, 60});
        hand::wait(0.2);
        hand::wait(4);
        hand::tap(Vec2{480, 60});  // the boss's building is announced at level 30
        hand::wait(1);
    }
    EXPECT_EQ(seen, (std::vector{30, 31}));
}

TEST_F(CityTest, AFingerOpensTheButtonOnWhichItEnds) {
    enter(30);
    MenuM::setOpener(MenuM::eMenu_Gcharge, [this](auto&) {
        opened_ = "diamonds";
        return true;
    });
    hand::drag({900, 300}, {300, 300});
    hand::drag(middleOf("Sign"), middleOf("Sign") - Vec2{0, 200});
    EXPECT_EQ(opened_, "");
    hand::drag(middleOf("Sign"), middleOf("TopUp"));
    EXPECT_EQ(opened_, "diamonds");
    hand::wait(2);
    EXPECT_NEAR(captainOnScreen(), 0, 0.01) << "the captain answers these touches, too";
    MenuM::setOpener(MenuM::eMenu_Gcharge, [](auto&) { return false; });
}

TEST_F(CityTest, ASwitchStandsWhereTheFingerLeavesItNearerToOneEnd) {
    enter(1);
    MenuM::clickMenu(MenuM::eMenu_GSet);
    const Vec2 middle = middleOf("MusicSlider");
    const float quarter = hand::see("MusicSlider")->size().width / 4;
    struct Case {
        float end;  // from the middle
        bool on;
    };
    for (const auto& [end, on] : {Case{2 * quarter, false}, {-1, true}, {0, false}, {-2 * quarter, true}}) {
        hand::drag(middle, middle + Vec2{end, 0});
        EXPECT_EQ(SetM::Music(), on) << end;
        EXPECT_EQ(dynamic_cast<Slider*>(hand::see("MusicSlider"))->percent(), on ? 25 : 75) << end;
    }
    EXPECT_TRUE(SetM::Sound());
    for (const bool on : {false, true}) {
        const char* word = on ? "SoundOn" : "SoundOff";
        EXPECT_TRUE(hand::shows(word));
        hand::tap(hand::see(word)->worldPosition());
        EXPECT_EQ(SetM::Sound(), on);
        EXPECT_FALSE(hand::shows(word)) << "the knob says it";
    }
}

TEST_F(CityTest, TheBarBesideALongNoticeCanBeDragged) {
    enter(1);
    std::string text;
    for (int line = 0; line < 60; ++line) text += "The bridges over the frozen lake are closed. ";
    const std::string news = "[" + Value::object({{"t", text}, {"s", 20}}).json() + "]";
    const std::pair<const char*, std::function<void()>> boards[] = {
        {"NotListView",
         [&] {
             SceneM::open<UINoticeController>(Value::object({{"repairMessage", news}}));
         }},
        {"contentSV", [&] {
             SceneM::open<UISysNoticeController>(Value::object({{"Dsc", text}}));
         }}};
    for (const auto& [view, open] : boards) {
        open();
        hand::wait(0.5);
        const Vec2 middle = middleOf("Slider_Notice");
        hand::drag(middle, middle - Vec2{0, 30});
        hand::wait(1);
        const auto& words = *dynamic_cast<ScrollView*>(hand::see(view));
        EXPECT_GT(words.offset().y, words.largestOffset().y / 2) << view;
        SceneM::destroyCurrCCSUI();
        hand::wait(0.5);
    }
}

TEST_F(CityTest, FriendsWhoAreInTheGameStandOnThePlanet) {
    enter(1);
    Value friends = Value::list();
    for (const int id : {1, 2, 3}) friends.push({{"PlayerID", id}, {"CHeroID", id}, {"IsOnline", id == 1 ? 0 : 1}});
    const std::size_t before = planet().ground().children().size();
    for (const int errCode : {1, 0, 0}) {
        play_.world.answers[msgid_P_GET_SOC_PLAYER_LST_REQ] = {
            {"ErrCode", errCode}, {"LstType", 2}, {"Players", {{"PlayerLst", friends}}}};
        NetController::sendMsg(msgid_P_GET_SOC_PLAYER_LST_REQ, {{"LstType", 2}}, false);
        hand::wait(0.1);
        EXPECT_EQ(planet().ground().children().size(), before + (errCode ? 0 : 2));
    }
}

TEST_F(CityTest, MessagesOfFriendsAreMarkedUntilThePlayerLooks) {
    enter(30);
    const auto marked = [] { return MarkM::hasShowExclamation(*hand::see("ImageView_Menu")); };
    hand::wait(0.2);
    NotificationCenter::postEvent(CloseallTip{});
    TaskM::setTaskTip(false);
    NotificationCenter::postEvent(msgid_P_TODRESS_PROMPT_NTF, {{"IsPrompt", 0}});
    NotificationCenter::postEvent(msgid_P_GET_OFLMSG_LST_ACK, {{"PlayerNum", 0}});
    EXPECT_FALSE(marked());
    NotificationCenter::postEvent(msgid_P_PRIV_MSG_NTF, Value::object({}));
    EXPECT_TRUE(marked());
    hand::tap("ImageView_Menu");
    hand::wait(0.4);
    hand::tap("UIMainMenu/Sociality");
    hand::wait(0.4);
    EXPECT_FALSE(marked());

    SceneM::returnMainCCSUI();
    NotificationCenter::postEvent(msgid_P_PRIV_MSG_NTF, Value::object({}));
    EXPECT_TRUE(marked());
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Soc});  // as the menu on the journey's map does
    EXPECT_FALSE(marked());
}

TEST_F(CityTest, TheFirstNoticeOfALogInIsKeptWithItsRewards) {
    enter(1);
    localworld::Player& player = play_.world.players.rbegin()->second;
    for (const char* title : {"Fair", "Storm"})
        player.tell(msgid_P_NOTICE_NTF, {{"ErrCode", 0},
                                         {"NoticeInfo", Value::object({{"NoticeTitle", title},
                                                                       {"NoticeContent", "All day."},
                                                                       {"FileFlag", 1},
                                                                       {"EncResID1", 1},
                                                                       {"EncResID1Param1", 500},
                                                                       {"EncResID2", 0},
                                                                       {"EncResID4", 4},
                                                                       {"EncResID4Param1", 2},
                                                                       {"EncResID4Param2", 20001}})}});
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    hand::wait(0.1);
    EXPECT_EQ(SysNoticeM::getAmount(), 3);
    EXPECT_FALSE(SysNoticeM::getParamsByIndex(3));
    SceneM::open<UINoticeControl>();
    EXPECT_TRUE(hand::reads("Fair") && hand::reads("500"));
    EXPECT_EQ(hand::see("UINotice/Rewards")->children().size(), 2u);
    hand::tap("Button_NoticeClose");
    EXPECT_FALSE(hand::see("UINotice"));

    SceneM::open<UISysNoticeController>(Value::object({{"Dsc", "Bridges are closed."}, {"StartTime", 86400 * 40}}));
    EXPECT_TRUE(hand::reads("1970") && hand::reads("Bridges are closed."));
    hand::tap(Vec2{480, 320});
    EXPECT_TRUE(hand::see("UISysNotice"));
    hand::tap(Vec2{40, 320});
    EXPECT_FALSE(hand::see("UISysNotice"));
}

TEST_F(CityTest, TheCardOfAFriendTurnsItsPagesAndLetsThePlayerPartFromHim) {
    play_.world.answers[msgid_P_DEL_FRIEND_REQ] = {{"ErrCode", 0}};
    enter(30);
    Owner listening;
    std::string parted;
    NotificationCenter::listen<DeleteFriend>(listening, [&](const DeleteFriend& gone) { parted = gone.playerID; });
    SceneM::open<UIPlayerInfoController>(
        Value::object({{"PlayerID", 12}, {"DispName", "Mira"}, {"CHeroID", 3}, {"SocType", 3}}));
    EXPECT_TRUE(hand::see("Page2Panel")->visible());
    const Vec2 name = middleOf("Label_Name");
    hand::drag(name, name + Vec2{100, 0});
    EXPECT_TRUE(hand::see("Page2Panel")->visible());
    hand::drag(name, name + Vec2{101, 0});
    EXPECT_TRUE(hand::see("Page1Panel")->visible());
    EXPECT_FALSE(hand::see("ImageView_Left")->enabled());

    hand::tap("Button_Team");
    hand::wait(0.3);
    EXPECT_TRUE(hand::tap("ItemPanel#1"));
    EXPECT_TRUE(hand::shows("ImageView_ChapterBg"));
    constexpr int kMotherMildew = 913;  // whose helpers stand around her
    const auto& boss = dynamic_cast<const Sprite&>(*hand::see("ItemPanel#3/Icon/Put")->children().front());
    EXPECT_EQ(boss.pictureName(), HeroM::getIcon2Path(kMotherMildew));
    hand::tap("Button_Relation");
    hand::tap("Button_Confirm");
    hand::wait(0.2);
    EXPECT_EQ(parted, "12");
    EXPECT_FALSE(hand::see("UIPlayerInfo"));
}

TEST_F(CityTest, LettersThatWaitAreMarkedAgainAfterALogInInsideTheGame) {
    enter(1);
    localworld::sendMail(play_.world.players.rbegin()->second, {"Harvest", "Come!", "Mira"});
    LoginRequestM::toBreakLineReconnection();
    ASSERT_TRUE(Playground::inGame());
    EXPECT_TRUE(hand::waitFor([] { return MarkM::hasShowExclamation(*hand::see("Mail")); }, 3));
}

TEST_F(CityTest, AnAnswerThatBreaksTheClientGivesTouchesBack) {
    enter(20);
    Owner waiting;
    SceneM::lockTouches(waiting);
    NetController::on(waiting, msgid_P_OPROLETAB_ACK, [](const Reply&) { throw std::runtime_error("no kettle"); });
    NetController::sendMsg(msgid_P_OPROLETAB_REQ);
    hand::wait(0.5);
    EXPECT_TRUE(Playground::inGame());
    EXPECT_TRUE(hand::tap("ImageView_Menu"));
}
