#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

class MenuTest : public testing::Test {
protected:
    MenuTest() : player_(play_.enter()) {
        for (const char* id : {MenuM::eMenu_Bag, MenuM::eMenu_Smi})
            MenuM::setOpener(id, [this, id](const Value& params) {
                opened_ = id;
                params_ = params;
                return opens_;
            });
    }
    ~MenuTest() override {
        for (const char* id : {MenuM::eMenu_Bag, MenuM::eMenu_Smi}) MenuM::setOpener(id, [](auto&) { return false; });
    }

    /// The server tells something unasked.
    void push(int id, Value news) {
        player_.tell(id, news.set("ErrCode", 0));
        NetController::sendMsg(msgid_P_TOUP_PROMPT_REQ, Value::object({}), false);
        hand::wait(0.1);
    }

    Playground play_;
    localworld::Player& player_;
    Owner listening_;
    std::string opened_;
    Value params_;
    bool opens_ = true;
};

}  // namespace

TEST_F(MenuTest, AJumpLeadsBackToTheOldScreenInItsOldState) {
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Bag});
    EXPECT_EQ(opened_, "Bag");
    MenuM::gotoMenu(MenuM::eMenu_Smi, {{"page", 3}}, {{"hero", 7}});
    EXPECT_EQ(opened_, "Smithy");
    EXPECT_EQ(params_["hero"].integer(), 7);
    GameM::pushScene("Bag", {{"page", 1}}, MenuM::eMenu_Smi);  // waits already

    EXPECT_EQ(GameM::getSceneStackNum(), 1);
    EXPECT_FALSE(GameM::popScene(MenuM::eMenu_Arena));  // it wasn't reached from anywhere
    const auto before = GameM::popScene(MenuM::eMenu_Smi);
    ASSERT_TRUE(before);
    EXPECT_EQ(before->key, "Bag");
    EXPECT_EQ(before->value["page"].integer(), 3);
    EXPECT_FALSE(GameM::popScene(MenuM::eMenu_Smi));
}

TEST_F(MenuTest, AFeatureThatIsOpenedAnewForgetsAnOldJump) {
    MenuM::clickMenu(MenuM::eMenu_Bag);
    MenuM::gotoMenu(MenuM::eMenu_Smi);  // where the server refuses, so that the screen closes
    NotificationCenter::postEvent(Menu{MenuM::eMenu_Smi});
    EXPECT_FALSE(GameM::popScene(MenuM::eMenu_Smi));
}

TEST_F(MenuTest, WhatDoesNotOpenIsNoPlaceToComeBackTo) {
    MenuM::clickMenu(MenuM::eMenu_Bag);
    MenuM::clickMenu("Ladder");
    hand::wait(0.3);
    EXPECT_TRUE(hand::reads(getTips("not_unlock_err")));

    opens_ = false;
    MenuM::clickMenu(MenuM::eMenu_Smi);
    EXPECT_FALSE(MenuM::gotoMenu(MenuM::eMenu_Smi));
    EXPECT_FALSE(GameM::popScene(MenuM::eMenu_Smi));

    opens_ = true;  // the bag is still the place that the player came from
    EXPECT_TRUE(MenuM::gotoMenu(MenuM::eMenu_Smi));
    EXPECT_EQ(GameM::popScene(MenuM::eMenu_Smi)->key, "Bag");
}

TEST_F(MenuTest, ALevelOpensAllThatItReachesAlsoWhenLevelsWereSkipped) {
    EXPECT_TRUE(MainCityM::buildingIsOpen(20));
    EXPECT_FALSE(MainCityM::buildingIsOpen(4));
    NotificationCenter::postEvent(TeamLvUp{.buildingID = 0, .playLv = 12});
    for (const int id : {4, 24, 3, 7, 41}) EXPECT_TRUE(MainCityM::buildingIsOpen(id)) << id;
    for (const int id : {15, 8, 999}) EXPECT_FALSE(MainCityM::buildingIsOpen(id)) << id;
    EXPECT_EQ(MainCityM::getBuildingEnName(3), "Stadium");
    EXPECT_EQ(MainCityM::getBuildingIDwithName(46)["OpenLevel"].integer(), 18);
}

TEST_F(MenuTest, ARedDotIsToldOnceForEachChange) {
    std::vector<bool> told;
    NotificationCenter::listen<OnTipNtfRune>(listening_, [&](const OnTipNtfRune& news) { told.push_back(news.show); });
    for (const int flag : {0, 0, 1, 0}) push(msgid_P_GS_TIP_NTF, {{"TypeVec", GameM::Rune}, {"ShowFlag", flag}});
    push(msgid_P_GS_TIP_NTF, {{"TypeVec", 10}, {"ShowFlag", 0}});
    EXPECT_EQ(told, (std::vector<bool>{true, false, true}));
    EXPECT_TRUE(GameM::getIsTipsInfo(GameM::Rune));
    EXPECT_FALSE(GameM::getIsTipsInfo(GameM::Embattle));
}

TEST_F(MenuTest, BonusesRunOutAndAReconnectionDrawsTheDotsAnew) {
    player_.set("PlusLst", *Value::parse(R"([{"Type": 1, "RestTime": 2.4, "TimeFlag": 1},
        {"Type": 2, "RestTime": 9, "TimeFlag": 0, "UseNum": 1, "NumLimit": 3}])"));
    int drawn = 0;
    NotificationCenter::listen<UpdateMainTip>(listening_, [&] { ++drawn; });
    GameM::setAgain(true);
    for (int i = 0; i < 2; ++i) {
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({{"LoadType", 2}}), false);
        hand::wait(0.1);
    }
    EXPECT_EQ(drawn, 1);
    ASSERT_EQ(GameM::PlusLst().size(), 2u);
    hand::wait(5);
    EXPECT_FALSE(GameM::PlusLst().at(1).RestTime.running());
}
