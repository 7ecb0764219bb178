#include "activity/tests/Centre.h"
#include "localworld/Rewards.h"
#include "localworld/Vip.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "recharge/UIRechargeController2.h"
#include "tests/BlindPlayer.h"

#include <gtest/gtest.h>

using localworld::Kind;

namespace {

/// Says what a row offers: "pay", "claim", "claimed" or nothing.
std::string stateOf(int row) {
    const std::string name = "item_temp#" + std::to_string(row) + "/";
    std::string state;
    for (const auto& [widget, word] :
         {std::pair{"Button_recharge", "pay"}, {"Button_get", "claim"}, {"Image_mask", "claimed"}})
        if (Node* found = hand::see(name + widget); found && found->visible()) state += word;
    return state;
}

}  // namespace

TEST(Thresholds, ARebateIsClaimedOnceAndEachMonthAnew) {
    Playground play;
    localworld::Player& player = play.enter({{"Gold", 0}});
    localworld::countPayment(player, 30);
    centre::open("Rebate");
    EXPECT_EQ(stateOf(1) + " " + stateOf(2) + " " + stateOf(3), "claim claim pay");

    play.world.answers[msgid_P_REWARDRECHARGEREBATEITEM_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("item_temp#1/Button_get");
    hand::wait(0.3);
    play.world.answers.clear();
    hand::tap("item_temp#2/Button_get");
    hand::wait(0.3);
    EXPECT_EQ(stateOf(1) + " " + stateOf(2) + " " + stateOf(3), "claim claimed pay");
    EXPECT_EQ(PlayerM::getGold(), 150);
    EXPECT_EQ(player["Gold"].integer(), 150);

    constexpr double kMonth = 31 * 86400;
    BlindPlayer::sleep(kMonth);
    centre::open("Rebate");
    EXPECT_EQ(stateOf(1) + " " + stateOf(2), "pay pay");
}

TEST(Thresholds, APurchaseFromThePageCountsAtOnce) {
    Playground play;
    play.enter();
    centre::open("Rebate");
    hand::tap("item_temp#1/Button_recharge");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("cell_panel1#2/buyBtn") && !hand::shows("Waiting"); }));
    hand::tap("cell_panel1#2/buyBtn");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("PayBtn"); }));
    hand::tap("PayBtn");
    hand::wait(1);
    SceneM::close<UIRechargeController2>();
    EXPECT_EQ(stateOf(1), "claim");
}

TEST(Thresholds, ALateOrOddListHarmsNothing) {
    Playground play;
    play.enter();
    const Value odd{{"ErrCode", 0},
                    {"ListNum", 9},
                    {"RechargeRebateList",
                     Value::list({Value{{"ID", 1}, {"HasNum", 5}, {"MaxNum", 5}, {"IsReward", 0}, {"EncNum", 6}},
                                  Value{{"ID", 2}, {"HasNum", 1}, {"MaxNum", 5}, {"IsReward", 1}}})},
                    {"BeginTime", "x"}};
    play.world.answers[msgid_P_OPRECHARGEREBATEPAGE_REQ] = odd;
    centre::open("Rebate");
    EXPECT_EQ(stateOf(1) + " " + stateOf(2) + " " + stateOf(3), "claim pay ");
    play.world.answers[msgid_P_OPRECHARGEREBATEPAGE_REQ] = {{"ErrCode", 1}};
    centre::open("Rebate");
    EXPECT_EQ(stateOf(1), "");
}

TEST(Thresholds, SpentGemsPayByMailAsSoonAsTheyAreEnough) {
    Playground play;
    localworld::Player& player = play.enter({{"Gold", 5000}});
    const std::size_t letters = player["MailLst"].size();
    localworld::take(player, {{Kind::Gold, 299}});
    centre::open("UseGold");
    EXPECT_EQ(player["MailLst"].size(), letters);
    EXPECT_EQ(hand::read("Cell_Prefab#1/Label_Progress"), "299/300");
    localworld::take(player, {{Kind::Gold, 1}});
    PlayerM::setGold(player["Gold"]);
    hand::wait(0.3);
    EXPECT_EQ(hand::read("Cell_Prefab#1/Label_Progress"), "300/300") << "he has spent it while the page is open";
    localworld::take(player, {{Kind::Gold, 1699}});
    centre::open("UseGold");  // any request brings the letters, before the list is made anew
    EXPECT_EQ(player["MailLst"].size(), letters + 2);
    centre::open("UseGold");
    EXPECT_TRUE(hand::see("Cell_Prefab#2/Image_Mask")->visible());
    EXPECT_EQ(player["MailLst"].size(), letters + 2);
}
