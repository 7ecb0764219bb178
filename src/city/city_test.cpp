#include "city/CityCaptain.h"
#include "city/CityPlanet.h"
#include "city/UIMainMenuController.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"
#include "uikit/MarkM.h"

#include <gtest/gtest.h>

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

TEST_F(CityTest, ALevelTakesOffTheLocksOfAllThatItOpens) {
    enter(1);
    NotificationCenter::postEvent(TeamLvUp{.buildingID = 3, .playLv = 12});
    NotificationCenter::postEvent(UnlockBuilding{.buildingID = 3});
    hand::wait(0.1);
    hand::tap(middleOf("Stadium"));
    EXPECT_EQ(opened_, "Stadium");
    EXPECT_FALSE(hand::see("Smithy/Bubble"));
    EXPECT_TRUE(hand::see("Shop/Bubble"));
}

TEST_F(CityTest, TheMenuUnfoldsAndItsDotShowsOnlyWhileItIsFolded) {
    enter(30);
    NotificationCenter::postEvent(OnTipNtfTask{{.show = true}});
    EXPECT_TRUE(MarkM::hasShowExclamation(*hand::see("ImageView_Menu")));
    hand::tap("ImageView_Menu");
    hand::wait(0.4);
    EXPECT_FALSE(MarkM::hasShowExclamation(*hand::see("ImageView_Menu")));
    EXPECT_TRUE(MarkM::hasShowExclamation(*hand::see("UIMainMenu/Task")));
    hand::tap("UIMainMenu/Bag");
    EXPECT_EQ(opened_, "Bag");
    hand::wait(0.4);
    EXPECT_FALSE(hand::see("UIMainMenu/Task")->visible());
    EXPECT_TRUE(MarkM::hasShowExclamation(*hand::see("ImageView_Menu")));
}

TEST_F(CityTest, ANameAndAPortraitAreTheServersWhenItAgrees) {
    enter(30);
    localworld::Player& player = play_.world.players.rbegin()->second;
    const int gems = player["Gold"].integer();
    hand::tap("ImageView_Bg");
    hand::tap("ChangeNameBtn");
    hand::tap("ConfirmBtn");  // an empty name goes nowhere
    hand::type("NameBox", "Rowan");
    hand::tap("ConfirmBtn");
    hand::wait(0.1);
    EXPECT_EQ(player["DispName"].text(), "Rowan");
    EXPECT_EQ(player["Gold"].integer(), gems - 100);
    EXPECT_EQ(PlayerM::getGold(), gems - 100);
    EXPECT_EQ(hand::read("NameLabel"), "Rowan");
    EXPECT_FALSE(hand::see("UIChangeName"));

    hand::tap("BtnChangeHead");
    hand::wait(0.1);
    hand::tap("Panel_Item#2");
    hand::wait(0.1);
    EXPECT_NE(PlayerM::getCaptainID(), 7);
    EXPECT_EQ(player["MHero"].integer(), PlayerM::getCaptainID());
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
