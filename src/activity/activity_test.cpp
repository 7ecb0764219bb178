#include "activity/tests/Centre.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/ListView.h"
#include "engine/PageView.h"
#include "framework/NotificationCenter.h"
#include "localworld/Handlers.h"
#include "localworld/Neighbours.h"
#include "localworld/Recharge.h"
#include "localworld/Vip.h"
#include "menu/MenuM.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "uikit/MarkM.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

/// A list of activities with one item each, in that state.
Value listOf(const std::vector<int>& queues, int status = ActivityItem::NotYet) {
    Value all = Value::list();
    for (const int queue : queues)
        all.push({{"ActivityFireQueueID", queue},
                  {"ItemFireNum", 5},
                  {"ActivityFireItem", Value::list({Value{{"ActivityItemID", 1}, {"status", status}}})}});
    return {{"ErrCode", 0}, {"ActivityAllQueue", {{"QueueNum", queues.size()}, {"ActivityAllQueue", all}}}};
}

class Centre : public testing::Test {
protected:
    void openWith(const Value& list) {
        play_.world.answers[msgid_P_OPACTIVITYPAGE_REQ] = list;
        SceneM::openAnew<ActivityMainController>();
        hand::wait(1);
    }
    /// The pages by their flags, with a "!" behind those that have a red dot.
    static std::string flags() {
        std::string all;
        for (const auto& flag : hand::see("SV_List")->children().front()->children())
            all += flag->name().substr(4) + (MarkM::hasShowExclamation(*flag) ? "! " : " ");
        return all;
    }

    Playground play_;
};

}  // namespace

TEST_F(Centre, HasAPageForEachActivityThatRuns) {
    play_.enterAsVeteran(40);
    using Queue = ActivityQueue;
    Value twice = listOf({Queue::Sign});
    Value tooMany = listOf({Queue::EatFood, Queue::Code}), tooFew = tooMany, onlyFlag = listOf({});
    twice.set("HasEncContinue", 1);
    onlyFlag.set("HasEncContinue", 1);
    const auto count = [](Value& list, int queues) {
        list.set("ActivityAllQueue", Value(list["ActivityAllQueue"]).set("QueueNum", queues));
    };
    count(tooMany, 2147483647);
    count(tooFew, -1);
    const std::pair<Value, const char*> cases[] = {
        {listOf({Queue::OldLevelUp, Queue::LevelUp}), "LevelUp LevelUp "},
        {listOf({Queue::EatFood, 9, 99, std::numeric_limits<int>::min(), Queue::Code}), "EatFood Code "},
        {listOf({Queue::EatFood, Queue::Code}, ActivityItem::Claimable), "EatFood! Code "},
        {twice, "Sign! Sign! "},
        {tooMany, "EatFood Code "},
        {tooFew, ""},
        {onlyFlag, ""},
        {{{"ErrCode", 0}}, ""},
        {{{"ErrCode", errcode::server_busy}}, ""}};
    for (const auto& [list, pages] : cases) {
        openWith(list);
        EXPECT_EQ(flags(), pages) << list.json();
    }
}

TEST_F(Centre, AnEdgeOfTheStripShowsThatAFlagWithADotLiesBeyondIt) {
    play_.enterAsVeteran(40);
    using Queue = ActivityQueue;
    Value list = listOf({Queue::EatFood, Queue::LevelUp, Queue::MonthCard, Queue::Code, Queue::Share, Queue::Invitation,
                         Queue::Rebate, Queue::UseGold});
    list.set("HasEncContinue", 1);  // adds the page of the first days, the last one, with a dot
    openWith(list);
    const auto edges = [] { return std::pair(hand::shows("DotBefore"), hand::shows("DotBehind")); };
    EXPECT_EQ(edges(), std::pair(false, true));
    auto& strip = dynamic_cast<ScrollView&>(*hand::see("SV_List"));
    strip.setOffset(strip.largestOffset());
    EXPECT_EQ(edges(), std::pair(false, false));
    ActivityMainController::setActivityTips(Queue::EatFood, true);
    EXPECT_EQ(edges(), std::pair(true, false));
}

TEST_F(Centre, AClaimIsPaidBeforeThePageHearsOfIt) {
    play_.enterAsVeteran(12);
    centre::open("LevelUp");
    const int diamonds = PlayerM::getGold();
    int heard = 0;
    Owner ears;
    NotificationCenter::listen<OpenActivityReward_success>(ears, [&](const OpenActivityReward_success& claimed) {
        heard = claimed.item;
        EXPECT_EQ(claimed.RewardQueueID, ActivityQueue::LevelUp);
        EXPECT_TRUE(hand::shows("Reward_Panel"));
        EXPECT_EQ(PlayerM::getGold(), diamonds + 50);
    });
    play_.world.answers[msgid_P_OPACTIVITYREWARD_REQ] = {{"ErrCode", errcode::activity_cantreward}};
    hand::tap("Panel_Item#1/Image_itemBg");
    hand::wait(0.5);
    EXPECT_EQ(heard, 0);
    EXPECT_FALSE(hand::shows("Reward_Panel"));
    EXPECT_FALSE(hand::shows("Panel_Item#1/Image_Black"));
    play_.world.answers.clear();
    hand::tap("Panel_Item#1/Image_itemBg");
    hand::wait(0.5);
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(hand::reads("50"));
    centre::closeReward();
    EXPECT_TRUE(hand::shows("Panel_Item#1/Image_Black"));
    EXPECT_FALSE(MarkM::hasShowExclamation(*hand::see("FlagLevelUp")));  // nothing else waits there
    hand::tap("Panel_Item#1/Image_itemBg");                              // it can't be claimed again
    hand::wait(0.5);
    EXPECT_FALSE(hand::shows("Reward_Panel"));
    EXPECT_EQ(PlayerM::getGold(), diamonds + 50);
}

TEST_F(Centre, StaysOnItsPageWhenTheConnectionComesBack) {
    localworld::Player& player = play_.enterAsVeteran(12);
    centre::open("LevelUp");
    const int diamonds = PlayerM::getGold();
    const std::string before = flags();
    ASSERT_TRUE(play_.loseAnswerTo("Panel_Item#1/Image_itemBg"));
    EXPECT_EQ(player["Gold"].integer(), diamonds + 50);
    EXPECT_EQ(PlayerM::getGold(), diamonds + 50);
    EXPECT_TRUE(hand::shows("Panel_Item#1/Image_Black"));
    EXPECT_EQ(flags().size(), before.size() - 1);  // the dot of the levels has gone
    EXPECT_EQ(static_cast<PageView*>(hand::see("PV_Main"))->current(), 0);
}

TEST_F(Centre, NoPageOffersAgainWhatALostAnswerHasPaid) {
    localworld::Player& player = play_.enterAsVeteran(40, {{"Stamina", 0}});
    centre::waitUntil(12, 30);
    localworld::countPayment(player, 30);
    localworld::credit(player, *localworld::findProduct("BuyMonthCard"));
    player.set("Invited", Value::list({localworld::neighbours(play_.world)[900].id}));
    const std::pair<const char*, const char*> claims[] = {
        {"EatFood", "Image_b/button"}, {"MonthCard", "GetCard_Btn"}, {"MonthCard", "DailyGet_Btn"},
        {"Share", "btn_share"},        {"Sign", "Panel_item_1"},     {"Rebate", "item_temp#1/Button_get"},
        {"Invitation", "Button_geted"}};
    for (const auto& [page, widget] : claims) {
        SCOPED_TRACE(widget);
        centre::open(page);
        ASSERT_TRUE(play_.loseAnswerTo(widget));
        for (const auto& [known, told] : {std::pair{PlayerM::getGold(), "Gold"}, {PlayerM::getCoin(), "Coin"}})
            EXPECT_EQ(known, player[told].integer()) << told;
        const Node* offered = hand::see(widget);
        EXPECT_FALSE(offered && offered->visible() && offered->enabled() && offered->touchable());
        EXPECT_TRUE(hand::shows("BackBtn"));
    }
}

TEST_F(Centre, WhatWasTypedAndChosenStaysWhenTheListComesAgain) {
    play_.enterAsVeteran(40);
    const auto comesBack = [this] { return play_.loseAnswerTo([] {}); };
    centre::open("Code");
    EXPECT_FALSE(static_cast<Button&>(*hand::see("code_btn")).bright()) << "there is nothing to redeem";
    hand::type("input_bg", "Star");
    ASSERT_TRUE(comesBack());
    EXPECT_EQ(hand::read("input_bg"), "Star");

    centre::open("Questionnaire");
    hand::tap("Choice2");
    hand::tap("Btn_Right");
    hand::tap("Choice1");
    const std::string question = hand::read("queTitle");
    ASSERT_TRUE(comesBack());
    EXPECT_EQ(hand::read("queTitle"), question);
    EXPECT_TRUE(static_cast<CheckBox&>(*hand::see("Choice1")).selected());
    hand::tap("Btn_Left");
    EXPECT_TRUE(static_cast<CheckBox&>(*hand::see("Choice2")).selected());

    centre::open("LevelUp");
    auto& levels = static_cast<ListView&>(*hand::see("ScrollView_LevelUp"));
    levels.setOffset(levels.largestOffset());
    ASSERT_TRUE(comesBack());
    EXPECT_EQ(levels.offset().y, levels.largestOffset().y);
}

TEST_F(Centre, ALogOutUnderAnOpenPanelLeavesNothingBehind) {
    for (const char* button : {"Button_incode", "Button_invitation", "Button_invitationed"}) {
        SCOPED_TRACE(button);
        play_.enterAsVeteran(40);
        for (const bool leaves : {false, true}) {
            centre::open("Invitation");
            hand::tap(button);
            if (!leaves) hand::wait(1);
            leaves ? NetController::above().logOut() : SceneM::close<ActivityMainController>();
            hand::wait(1);
        }
        EXPECT_TRUE(Playground::atLogIn());
    }
}

TEST_F(Centre, APlayerWhoDoesNotReadClaimsWhatHeCan) {
    localworld::Player& player = play_.enterAsVeteran(30);
    MenuM::setOpener("Fair", [](const Value&) { return SceneM::open<ActivityMainController>() != nullptr; });
    int claims = 0;
    play_.servers.first.watch = [&claims](int request, const Value&) {
        claims += request == msgid_P_OPACTIVITYREWARD_REQ || request == msgid_P_SIGNINCONTINUE_REQ;
    };
    BlindPlayer blind(player);
    blind.visits({"Fair", ActivityMainController::kScreen.name, nullptr});
    for (int day = 1; day <= 4; ++day) {
        SCOPED_TRACE(day);
        const int before = claims;
        ASSERT_EQ(blind.playUntil([&] { return claims > before ? "" : "claim a reward"; }, 60), "");
        SceneM::close<ActivityMainController>();
        centre::waitUntil(day % 2 ? 12 : 18, 30);
    }
    EXPECT_EQ(blind.playUntil([&claims] { return claims > 6 ? "" : "claim seven rewards"; }, 60), "");
}
