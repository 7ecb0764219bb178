#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "effects/CATeamLvUp.h"
#include "engine/Clip.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/EncourageM.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"
#include "uikit/Confirmation.h"
#include "uikit/InfoPanels.h"
#include "uikit/SystemOpenAni.h"
#include "uikit/UICommModule.h"
#include "uikit/UIRPWinController.h"
#include "uikit/UIRewardController.h"
#include "uikit/UITopPanel.h"

#include <gtest/gtest.h>

using namespace UICommModule;

namespace {

class KitTest : public testing::Test {
protected:
    KitTest() : play_({}, "EN") { play_.enterAsVeteran(40); }

    /// Opens an empty screen, as high as one that has opened over the announcement board.
    static Behavior& openScreen() {
        Node& root = SceneM::curScene().add<TouchLayer>(0, true);
        root.setZ(5000);
        return *addComponent<Behavior>(root);
    }
    static Node& addPlace(Behavior& screen, Vec2 at) {
        Node& place = screen.root().add<Node>();
        place.setName("Place");
        place.setSize(Size{60, 60});
        place.setPosition(at);
        return place;
    }

    Playground play_;
};

}  // namespace

TEST_F(KitTest, AnIdDecidesHowItsIconLooks) {
    enum Look { None, Whole, Cut };
    struct Case {
        RewardEntry reward;
        Look look;
        const char* name;
    };
    const Case cases[] = {
        {{.kind = RewardEntry::Item, .id = 901}, Whole, "Tea-towel Hood"},
        {{.kind = 901}, Whole, "Tea-towel Hood"},
        {{.kind = RewardEntry::Item, .id = 53101}, Cut, "Shard"},
        {{.kind = RewardEntry::Item, .id = 7}, Cut, "Soul"},
        {{.kind = RewardEntry::Souls, .id = 7}, Cut, "Soul"},
        {{.kind = RewardEntry::Hero, .id = 7}, Whole, "Ember Squire"},
        {{.kind = RewardEntry::ItemOrHero, .id = 7, .chip = false}, Whole, "Ember Squire"},
        {{.kind = RewardEntry::ItemOrHero, .id = 7}, Cut, "Soul"},
        {{.kind = RewardEntry::Item}, None, ""},
    };
    for (const Case& one : cases) {
        const std::unique_ptr<Icon> icon = createImgByParams(one.reward);
        SCOPED_TRACE(fmt::format("kind {} id {}", *one.reward.kind, one.reward.id));
        ASSERT_EQ(icon != nullptr, one.look != None);
        if (!icon) continue;
        EXPECT_EQ(std::ranges::any_of(icon->children(), [](auto& part) { return dynamic_cast<Clip*>(part.get()); }),
                  one.look == Cut);
        icon->showName();
        EXPECT_NE(icon->get<Label>("name").text().find(one.name), std::string::npos) << icon->get<Label>("name").text();
    }
}

TEST_F(KitTest, RewardsAreReadFromEveryShapeInWhichTablesAndRepliesHoldThem) {
    const auto read = [](const char* json) {
        std::string text;
        for (const RewardEntry& reward : rewardsOf(*Value::parse(json)))
            text += fmt::format("{}/{}/{} ", *reward.kind, reward.count, reward.id);
        return text;
    };
    EXPECT_EQ(read(R"({"EncResID1":0,"EncResID1Param1":0,"EncResID2":4,"EncResID2Param1":3,"EncResID2Param2":901})"),
              "4/3/901 ");
    EXPECT_EQ(read(R"({"EncResID":17,"Num":10,"SubGoodsID":7})"), "17/10/7 ");
    EXPECT_EQ(read(R"({"EncType":2,"EncNum":50,"EncID":0})"), "2/50/0 ");
    EXPECT_EQ(read(R"([{"ID":1,"Param1":5},{"ID":5,"Param1":9},{"ID":7,"Param1":9},{"ID":4,"Param1":1,"Param2":901}])"),
              "1/5/0 4/1/901 ");
}

TEST_F(KitTest, ABoxStandsWholeOnTheScreenAndOnlyATouchBesideItClosesIt) {
    Behavior& screen = openScreen();
    for (const Vec2 corner : {Vec2{30, 30}, Vec2{930, 30}, Vec2{30, 610}, Vec2{930, 610}}) {
        Node& touched = addPlace(screen, corner);
        explain(screen, touched, {.kind = RewardEntry::Item, .id = 30102}, 3);
        hand::tap("Place");
        hand::wait(0.1);
        ASSERT_TRUE(hand::see("Tip"));
        EXPECT_EQ(SceneM::curScene().children().back().get(), hand::see("Tip")) << "something lies over it";
        const Rect box = hand::see("Tip")->children().front()->box();
        EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.right() <= 960 && box.top() <= 640);
        touches::begin({box.x + 20, box.y + 20});
        touches::end({480, 320});
        hand::wait(0.1);
        EXPECT_TRUE(hand::see("Tip"));
        hand::tap(Vec2{480, 320});
        EXPECT_FALSE(hand::see("Tip"));
        touched.remove();
        hand::wait();
    }
}

TEST_F(KitTest, ABoxTellsOfGearHowManyThePlayerHadOrWhichLevelItNeeds) {
    Behavior& screen = openScreen();
    Node& place = addPlace(screen, {300, 300});
    const std::pair<std::optional<int>, const char*> cases[] = {{3, "You had 3"}, {{}, "Level needed"}};
    for (const auto& [had, line] : cases) {
        explain(screen, place, {.kind = RewardEntry::Item, .id = 5102}, had);
        hand::tap("Place");
        EXPECT_TRUE(hand::reads(line));
        hand::tap(Vec2{900, 600});
        hand::wait(0.5);
    }
}

TEST_F(KitTest, ABoxGoesWhenAWindowCoversWhatItExplains) {
    Behavior& screen = openScreen();
    explain(screen, addPlace(screen, {300, 300}), {.kind = RewardEntry::Item, .id = 30102}, 3);
    hand::tap("Place");
    ASSERT_TRUE(hand::see("Tip"));
    SceneM::open<CATeamLvUp>(CATeamLvUp::Rises{}, 33, 32);
    EXPECT_FALSE(hand::see("Tip"));
}

TEST_F(KitTest, ASkillIsToldWhileAFingerRestsOnItAndGoesWithTheScreen) {
    Behavior& screen = openScreen();
    explainSkill(screen, addPlace(screen, {300, 300}), 1201, 3, 100);
    touches::begin({300, 300});
    EXPECT_TRUE(hand::see("Tip"));
    touches::end({300, 300});
    EXPECT_FALSE(hand::see("Tip"));
    touches::begin({300, 300});
    screen.root().remove();
    hand::wait();
    EXPECT_FALSE(hand::see("Tip"));
}

TEST_F(KitTest, TheWayBackTidiesUpClosesTheScreenAndOpensTheOneBefore) {
    std::vector<std::string> told;
    MenuM::setOpener("Bag", [&](const Value& state) {
        told.push_back("bag " + state["tab"].text());
        return true;
    });
    GameM::pushScene("Bag", {{"tab", 3}}, MenuM::eMenu_Tower);
    Behavior& screen = openScreen();
    screen.root().setName("UITower");
    const TopBar bar = UITopPanel::addTopPanel(screen, [&] { told.push_back("leaving"); });
    play_.servers.first.watch = [&](int id, const Value&) { told.push_back(std::to_string(id)); };
    bar.back.setName("Back");
    hand::tap("Back");
    MenuM::setOpener("Bag", [](const Value&) { return false; });
    hand::wait(0.1);
    const std::vector<std::string> expected{"leaving", std::to_string(msgid_P_TOCHLG_PROMPT_REQ),
                                            std::to_string(msgid_P_TOUP_PROMPT_REQ),
                                            std::to_string(msgid_P_TODRESS_PROMPT_REQ), "bag 3"};
    EXPECT_EQ(told, expected);
}

TEST_F(KitTest, EachFieldOfMoneySellsItsOwnOnAllOfItsWidth) {
    constexpr int kDiamonds = 0;  // which have a shop instead of a request
    std::set<int> offered;
    MenuM::setOpener(MenuM::eMenu_Gcharge, [&](const Value&) { return offered.insert(kDiamonds).second; });
    play_.servers.first.watch = [&](int id, const Value&) { offered.insert(id); };
    UITopPanel::addTopPanel(openScreen());
    hand::wait();
    const std::pair<const char*, int> fields[] = {
        {"CoinAdd", msgid_D_OPGOLDCOIN_REQ}, {"GemAdd", kDiamonds}, {"PhyAdd", msgid_P_OPBUYHY_REQ}};
    for (const auto& [field, offer] : fields) {
        const Node& place = *hand::see(field);
        for (const float part : {-0.53f, -0.2f, 0.53f}) {  // the field's picture stands out at the left
            offered.clear();
            hand::tap(place.worldPosition() + Vec2{part * place.size().width, 0});
            hand::wait(0.5);
            EXPECT_EQ(offered, std::set<int>{offer}) << field << part;
            SceneM::destroyCCSUI("UIPopupWin");
            hand::wait(0.1);
        }
    }
    MenuM::setOpener(MenuM::eMenu_Gcharge, [](const Value&) { return false; });
}

TEST_F(KitTest, QuestionsStandOverEachOtherAndOutliveTheSceneButNotWhoAsked) {
    int answers = 0;
    auto gone = std::make_unique<Owner>();
    Owner stays;
    Confirmation(stays, "first", [&] { answers += 1; });
    Confirmation(*gone, "second", [&] { answers += 10; });
    gone.reset();
    SceneM::run("mainScene");
    ASSERT_TRUE(hand::waitFor([] { return !touches::enabled(); }) && hand::waitFor(touches::enabled));
    EXPECT_TRUE(hand::reads("second"));
    hand::tap("Button_Confirm");
    EXPECT_FALSE(hand::reads("second"));
    EXPECT_EQ(answers, 0);
    hand::tap("Button_Confirm");
    EXPECT_EQ(answers, 1);
}

TEST_F(KitTest, AnOpenStrongholdLeadsAwayFromAWindowAndAClosedOneOnlySaysSo) {
    Owner player;
    std::vector<int> jumps;
    NotificationCenter::listen<OnJumpToInstance>(player, [&](const auto& jump) { jumps.push_back(jump.nType); });
    const auto& strongholds = DB::getTable("instanceprop");
    const std::vector<ItemM::ItemSource> ways{{.db = strongholds[2], .nFlag = 0, .nCurNum = 1, .nToaNum = 10},
                                              {.db = strongholds[1], .nFlag = 1, .nCurNum = 6, .nToaNum = 10}};
    createHeroInfoPanel(player, {.id = 33, .soulNum = 60}, ways, [] {});
    const Vec2 whereToFind = hand::see("Btn_Gain")->worldPosition();
    for (int i = 0; i < 2; ++i) hand::tap(whereToFind);  // a double tap opens the list, too
    hand::wait(0.3);
    EXPECT_TRUE(hand::reads("Left: 6/10"));
    hand::tap("Ways/Locked");
    hand::tap(hand::see("Ways/Locked")->worldPosition());
    EXPECT_TRUE(jumps.empty());
    EXPECT_TRUE(hand::see("uiHeroInfoPanel"));
    hand::tap(hand::see("Ways/Go")->worldPosition());
    EXPECT_EQ(jumps, std::vector{1});
    EXPECT_FALSE(hand::see("uiHeroInfoPanel"));
}

TEST_F(KitTest, AComposedPieceIsCelebratedBeforeItsWindowCloses) {
    Owner screen;
    std::vector<EquipAnswer> answers;
    bool reopened = false;
    createOwnEquipInfoPanel(screen, {.piece = {.id = 4106}, .state = CanCompose, .chips = 52},
                            [&](EquipAnswer answer) { answers.push_back(answer); });
    hand::tap("Btn_Go");
    hand::wait(0.5);
    EXPECT_EQ(answers, std::vector{EquipAnswer::Compose});
    EXPECT_TRUE(hand::see("uiEquipInfoPanel"));
    NotificationCenter::postEvent(OnComposeEquipResult{[&] { reopened = true; }});
    EXPECT_FALSE(reopened);
    EXPECT_TRUE(hand::waitFor([&] { return reopened; }, 5));
    EXPECT_FALSE(hand::see("uiEquipInfoPanel"));
    EXPECT_TRUE(touches::enabled());
}

TEST_F(KitTest, TheWindowOfAPieceOffersWhatItsStateAllows) {
    struct Case {
        EquipSlotState state;
        int level;
        const char* line;
        std::optional<EquipAnswer> answer;
        bool stays;
    };
    const int most = DB::getTable("equipprop")[4106]["StrengthenCeiling"].integer();
    const Case cases[] = {{Worn, most, "MAX", EquipAnswer::Closed, false},
                          {Worn, most - 1, "Strengthened", EquipAnswer::Act, false},
                          {InBag, 0, "Level needed", EquipAnswer::Act, false},
                          {LevelTooLow, 0, "Level needed", EquipAnswer::Act, true},
                          {Missing, 0, "Level needed", EquipAnswer::Act, false}};
    Owner screen;
    for (const Case& one : cases) {
        SCOPED_TRACE(fmt::format("state {} level {}", int(one.state), one.level));
        std::optional<EquipAnswer> answer;
        createOwnEquipInfoPanel(screen, {.piece = {.id = 4106, .level = one.level}, .state = one.state},
                                [&](EquipAnswer said) { answer = said; });
        EXPECT_TRUE(hand::reads(one.line));
        hand::tap("Btn_Go");
        EXPECT_EQ(answer, one.answer);
        EXPECT_EQ(hand::see("uiEquipInfoPanel") != nullptr, one.stays);
        if (one.stays) hand::tap("Btn_Close");
        hand::wait();
    }
}

TEST_F(KitTest, TheFirstTapAfterTheLastWordEndsAnAnnouncement) {
    int ended = 0;
    createSystemOpenAni({.str = "The ,Tower ,is ,open!", .buildName = "Tower", .func = [&] { ++ended; }});
    hand::wait(2);
    hand::tap(Vec2{100, 100});
    EXPECT_EQ(ended, 0);
    hand::wait(0.6);
    hand::tap(Vec2{100, 100});
    hand::tap(Vec2{100, 100});
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(hand::see("SystemOpen"));
}

TEST_F(KitTest, AnAnnouncementOutlivesAChangeOfSceneAndLiesUnderDialogs) {
    int ended = 0;
    createSystemOpenAni({.str = "The ,Tower ,is ,open!", .buildName = "Tower", .func = [&] { ++ended; }});
    hand::wait(0.2);
    SceneM::run("mainScene");
    ASSERT_TRUE(hand::waitFor([] { return !SceneM::isChanging() && touches::enabled(); }));
    EXPECT_TRUE(hand::reads("open!"));
    UISystemTips::SystemDlg("The servers rest tonight.");
    EXPECT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_EQ(ended, 0);
    hand::tap(Vec2{100, 100});
    EXPECT_EQ(ended, 1);
}

TEST_F(KitTest, WhatBecameOfAHeroIsToldUntilATapOnItsButtonOrBesideIt) {
    Owner asks;
    int closed = 0;
    for (const Vec2 beside : {Vec2{100, 100}, Vec2{480, 165}}) {
        createHeroPopPanel(asks, {{"PopType", 2}, {"SrcHeroID", 33}, {"HeroSoulNum", 10}}, [&] { ++closed; });
        EXPECT_TRUE(hand::reads("10"));
        hand::tap(Vec2{480, 400});
        EXPECT_TRUE(hand::see("uiGainHeroPanel"));
        hand::tap(beside);
        EXPECT_FALSE(hand::see("uiGainHeroPanel"));
    }
    EXPECT_EQ(closed, 2);
}

TEST_F(KitTest, TheLogInRewardClosesAtATouchBesideItOnly) {
    SceneM::open<UIRewardController>(Value::object({{"EncCoin", 2000}, {"CurCoin", 4321}}));
    hand::wait(0.5);
    EXPECT_EQ(PlayerM::getCoin(), 4321);
    hand::tap(Vec2{480, 320});
    EXPECT_TRUE(hand::see("UIReward"));
    hand::tap(Vec2{100, 320});
    EXPECT_FALSE(hand::see("UIReward"));
}

TEST_F(KitTest, TheRewardChestHoldsThingsAndMoneyButNoExperienceOfHeroes) {
    EncourageM::createEncourage(*Value::parse(
        R"([{"ID":1,"Param1":2000},{"ID":8,"Param1":350,"Param2":7},{"ID":4,"Param1":5,"Param2":20001},{"ID":7}])"));
    SceneM::open<UIRPWinController>();
    EXPECT_EQ(hand::see("Resources")->children().size(), 1u);
    EXPECT_EQ(hand::see("UIRewardPromptWin/Items")->children().size(), 1u);
    hand::tap("PopUpWin");
    EXPECT_FALSE(hand::see("UIRewardPromptWin"));
}
