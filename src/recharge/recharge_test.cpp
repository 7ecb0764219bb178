#include "localworld/Recharge.h"

#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "db/DB.h"
#include "engine/Digits.h"
#include "engine/PageView.h"
#include "framework/SceneM.h"
#include "localworld/Vip.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "recharge/RechargM.h"
#include "recharge/UIFristRechargeController.h"
#include "recharge/UIRechargeController2.h"
#include "recharge/VipTexts.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* kPack = "60diamond";
constexpr int kDiamonds = 60;

class Recharge : public ::testing::Test {
protected:
    void enter() {
        player = &play.enter({{"Gold", 0}});
        play.watch = [this](const std::string& endpoint, const Value& param) {
            if (endpoint == "iosPay.action") checks.push_back(param);
        };
        NotificationCenter::listen<OnBuyMonthCardResult>(
            listening, [this](const OnBuyMonthCardResult& bought) { confirmed.push_back(bought.productId); });
    }
    /// Ends the program without any farewell, starts it again and logs in.
    void crash() { play.enter(); }
    void openGarden() {
        MenuM::buyMasory();
        ASSERT_TRUE(hand::waitFor([] { return hand::see("cell_panel1") && !hand::shows("Waiting"); }));
    }
    static void pay() {
        ASSERT_TRUE(hand::waitFor([] { return hand::see("PayBtn"); }));
        hand::tap("PayBtn");
    }
    int diamonds() const { return (*player)["Gold"].integer(); }

    Playground play;
    localworld::Player* player = nullptr;
    std::vector<Value> checks;  // the receipts that the user centre was asked about
    std::vector<std::string> confirmed;
    Owner listening;
};

}  // namespace

TEST_F(Recharge, AnyScreenCanSellAProductWithoutKnowingTheList) {
    enter();
    RechargM::buy(RechargM::kMonthCard);
    pay();
    hand::wait(1);
    EXPECT_EQ(confirmed, std::vector<std::string>{RechargM::kMonthCard});
    EXPECT_EQ(localworld::monthCardDays(*player), 30);
    EXPECT_EQ(checks.front()["playId"], Value(player->id));  // a number, as the game server knows him
    EXPECT_EQ(RechargM::getProductID(), "0");

    RechargM::buy("moon");
    hand::wait(0.5);
    EXPECT_TRUE(hand::reads("这件商品已经下架了"));
    EXPECT_FALSE(hand::see("PayBtn"));
    openGarden();  // nothing covers the game any more
    EXPECT_TRUE(hand::tap("cell_panel1#1/buyBtn"));
}

TEST_F(Recharge, AListThatDidNotComeCanBeAskedForAgain) {
    enter();
    const auto refuseVip = [this] { play.world.answers[msgid_P_OPVIP_REQ] = {{"ErrCode", errcode::server_busy}}; };
    const auto refuseList = [this] { play.center = Playground::Center::CantBeReached; };
    for (const std::function<void()>& refuse : {std::function<void()>(refuseVip), {refuseList}}) {
        refuse();
        MenuM::buyMasory();
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("AskAgain"); }));
        EXPECT_FALSE(hand::shows("Waiting"));
        play.world.answers.clear();
        play.center = Playground::Center::Answers;
        hand::tap("AskAgain");
        EXPECT_TRUE(hand::waitFor([] { return hand::shows("cell_panel1#1/buyBtn"); }));
        EXPECT_FALSE(hand::shows("AskAgain"));
    }
}

TEST_F(Recharge, WhatWasNotPaidChangesNothing) {
    enter();
    struct Case {
        const char* button;
        DesktopSide::PayCode code;
    };
    for (const Case& now : {Case{"DeclineBtn", DesktopSide::Paid}, Case{"PayBtn", DesktopSide::Failed},
                            Case{"PayBtn", DesktopSide::Undecided}}) {
        play.store->payCode = now.code;
        RechargM::buy(kPack);
        ASSERT_TRUE(hand::waitFor([] { return hand::see("PayBtn"); }));
        EXPECT_EQ(RechargM::getProductID(), kPack);
        hand::tap(now.button);
        hand::wait(0.5);
        EXPECT_EQ(RechargM::getProductID(), "0");
        EXPECT_TRUE(checks.empty());
        EXPECT_EQ(diamonds(), 0);
        openGarden();
        EXPECT_TRUE(hand::tap("UIRecharge2/BackBtn"));  // the cover has gone
    }
}

TEST_F(Recharge, APurchaseCutAtAnyStepComesOnce) {
    enum Cut { BeforeTheReceipt, BeforeTheCheck, BeforeTheAnswer };
    enter();
    std::string receipt;
    int bought = kDiamonds;  // the first purchase brings as much again
    for (const Cut cut : {BeforeTheReceipt, BeforeTheCheck, BeforeTheAnswer}) {
        SCOPED_TRACE(cut);
        native::observe(listening, "IapResult", [&](const Value& notice) { receipt = notice["receipt"].text(); });
        RechargM::buy(kPack);
        ASSERT_TRUE(hand::waitFor([] { return hand::see("PayBtn"); }));
        if (cut == BeforeTheReceipt) RechargM::cleanup();  // as a log-out does: nobody hears the store any more
        play.center = Playground::Center::SaysNothing;
        hand::tap("PayBtn");
        hand::wait(0.3);
        if (cut == BeforeTheAnswer)  // the user centre has credited the purchase, but its answer was lost
            play.servers.center.answer(
                {"POST", "/UserCenter/iosPay.action", {{"param", Value{{"receipt", receipt}}.json()}}});
        play.center = Playground::Center::Answers;
        bought += kDiamonds;
        for (const char* start : {"the next start", "the one after it"}) {
            SCOPED_TRACE(start);
            crash();
            hand::wait(1);
            EXPECT_EQ(diamonds(), bought);
            EXPECT_EQ(PlayerM::getGold(), bought);
        }
    }
    EXPECT_EQ(confirmed, std::vector<std::string>(3, kPack));
}

TEST_F(Recharge, AReceiptThatCantBeConfirmedHoldsUpNoOther) {
    enter();
    std::string first;
    play.watch = [&](const std::string& endpoint, const Value& param) {
        if (endpoint != "iosPay.action") return;
        if (first.empty()) first = param["receipt"].text();
        play.center = param["receipt"].text() == first ? Playground::Center::SaysNonsense : Playground::Center::Answers;
    };
    RechargM::buy(kPack);
    pay();
    hand::wait(0.5);
    RechargM::buy("300diamond");
    pay();
    hand::wait(1);
    EXPECT_EQ(confirmed, std::vector<std::string>{"300diamond"});
    EXPECT_EQ(diamonds(), 2 * 300);

    play.watch = {};
    play.center = Playground::Center::Answers;
    for (int start = 0; start < 2; ++start) {
        crash();
        hand::wait(1);
        EXPECT_EQ(confirmed, (std::vector<std::string>{"300diamond", kPack}));
        EXPECT_EQ(diamonds(), 2 * (60 + 300));
    }
}

TEST_F(Recharge, AReceiptWaitsForThePlayerWhoPaid) {
    enter();
    const auto chooseServer = [&](int server) {
        localworld::Accounts& accounts = play.world.accounts;
        accounts.setNotes(player->account, Value(accounts.notes(player->account)).set("server", server));
    };
    RechargM::buy(kPack);
    ASSERT_TRUE(hand::waitFor([] { return hand::see("PayBtn"); }));
    RechargM::cleanup();  // nobody hears the store any more
    pay();
    hand::wait(0.3);

    chooseServer(2);
    const localworld::Player& other = play.enter({{"Gold", 0}});
    ASSERT_NE(&other, player);
    hand::wait(1);
    EXPECT_TRUE(checks.empty());
    RechargM::buy("300diamond");
    pay();
    hand::wait(1);
    EXPECT_EQ(other["Gold"].integer(), 2 * 300);
    EXPECT_EQ(diamonds(), 0);

    chooseServer(1);
    crash();
    hand::wait(1);
    EXPECT_EQ(diamonds(), 2 * kDiamonds);
    EXPECT_EQ(confirmed, (std::vector<std::string>{"300diamond", kPack}));
}

TEST_F(Recharge, TheStoreIsAskedForOneProductAtATime) {
    enter();
    play.store->payDelay = 25;  // the game doesn't wait so long with its cover on
    RechargM::buy(kPack);
    pay();
    hand::wait(22);
    RechargM::buy("300diamond");
    EXPECT_FALSE(hand::see("PayBtn"));
    hand::wait(5);
    EXPECT_EQ(confirmed, std::vector<std::string>{kPack});
    RechargM::buy("300diamond");
    pay();
}

TEST_F(Recharge, ARefusedReceiptIsCheckedAfterGrowingPausesAndEndsTheGameOnce) {
    enter();
    std::vector<double> moments;
    play.watch = [&](const std::string& endpoint, const Value&) {
        if (endpoint == "iosPay.action") moments.push_back(timing::now());
    };
    const Value refused = {{"code", 1}, {"receipt", "written by somebody else"}};
    native::notify("IapResult", refused);
    hand::wait(100);
    ASSERT_EQ(moments.size(), 4u);
    EXPECT_GT(moments[2] - moments[1], moments[1] - moments[0]);
    EXPECT_GT(moments[3] - moments[2], moments[2] - moments[1]);
    EXPECT_EQ(diamonds(), 0);
    ASSERT_TRUE(hand::tap("SystemDlg/OkBtn"));
    EXPECT_TRUE(play.store->left);

    crash();
    native::notify("IapResult", refused);
    hand::wait(100);
    EXPECT_EQ(moments.size(), 8u);
    EXPECT_FALSE(hand::shows("SystemDlg"));  // he would never get to play otherwise
}

TEST_F(Recharge, TheHeaderFollowsThePlayersMoney) {
    struct Case {
        double paid;
        const char *level, *next, *progress, *needed;
    };
    enter();
    for (const Case& now : {Case{0, "0", "1", "0/10", "10"}, Case{7000, "9", "10", "7000/10000", "3000"},
                            Case{200000, "15", "15", " ", "0"}}) {
        localworld::countPayment(*player, now.paid - (*player)["Paid"].number());
        openGarden();
        EXPECT_EQ(dynamic_cast<Digits&>(*hand::see("cur_vipNum")).text(), now.level);
        EXPECT_EQ(dynamic_cast<Digits&>(*hand::see("next_vipNum")).text(), now.next);
        EXPECT_EQ(hand::read("processBar_label"), now.progress);
        EXPECT_EQ(hand::read("recharge_num_label"), now.needed);
    }
    // A server that counts more than the next level needs has no level to give, but the bar stays whole.
    play.world.answers[msgid_P_OPVIP_REQ] = {{"VipLevel", 2}, {"CurVipExp", 900}, {"IsShowMonthCard", 0}};
    openGarden();
    EXPECT_EQ(hand::read("recharge_num_label"), "0");
    EXPECT_FALSE(hand::reads("月卡"));
    EXPECT_TRUE(hand::reads("60钻石"));
}

TEST_F(Recharge, ANewVipLevelIsToldOnlyWhereThereAreVips) {
    for (const bool vips : {true, false}) {
        play.settings.set("OPEN_VIP", vips);
        enter();
        openGarden();
        localworld::countPayment(*player, 300);  // enough for another level each time
        NotificationCenter::postEvent(OnRechargeSuccess{});
        hand::wait(0.5);
        EXPECT_EQ(hand::shows("Panel_curVip"), vips);
    }
}

TEST_F(Recharge, AGiftIsClaimedOnceAndOnlyWithItsLevel) {
    enter();
    localworld::countPayment(*player, 100);
    SceneM::open<UIBagController>();
    openGarden();
    hand::tap("vip_privilege_btn");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("pri_getBtn"); }));
    const int box = DB::getTable("vipprop").find("ID", 2)["BoxId"].integer();
    play.world.answers[msgid_P_GIVEVIPBAG_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("pri_getBtn");
    hand::wait(0.3);
    play.world.answers.clear();
    EXPECT_TRUE(hand::tap("pri_getBtn"));  // a refusal leaves it
    hand::wait(0.3);
    EXPECT_EQ(localworld::countOf(player->bag, box), 1);
    EXPECT_EQ(BagM::getNum(box), 1) << "the bag under the garden shows it";
    EXPECT_EQ(hand::read("pri_getBtn"), "已领取");
    hand::tap("right_btn");
    hand::wait(0.5);
    EXPECT_FALSE(hand::shows("pri_getBtn"));
    hand::tap("pri_closeBtn");
    hand::tap("vip_privilege_btn");
    hand::wait(0.5);
    EXPECT_EQ(hand::read("pri_getBtn"), "已领取");
}

TEST_F(Recharge, TheFirstPurchaseBringsItsGiftOnce) {
    enter();
    EXPECT_TRUE(hand::tap("Gift"));
    EXPECT_TRUE(hand::waitFor([] { return hand::see("Reward4") != nullptr; }));
    hand::tap("Button_click");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("cell_panel1") && !hand::shows("Waiting"); }));
    hand::tap("cell_panel1#3/buyBtn");
    pay();
    hand::wait(1);
    EXPECT_TRUE(hand::tap("CurVipFront")) << "the new VIP level is announced";
    EXPECT_TRUE(hand::tap("UIRecharge2/BackBtn"));
    play.world.answers[msgid_P_RCV_TASK_ENC_REQ] = {{"ErrCode", errcode::server_busy}};
    hand::tap("Button_click");
    hand::tap("Button_get");
    hand::wait(0.3);
    EXPECT_EQ(PlayerM::getRechargeInfo(), PlayerM::RewardClaimable);
    play.world.answers.clear();
    const int before = diamonds();
    hand::tap("Button_click");
    hand::tap("Button_get");
    hand::wait(0.5);
    EXPECT_EQ(diamonds(), before + 1500);
    EXPECT_EQ(PlayerM::getGold(), diamonds());
    EXPECT_EQ(PlayerM::getRechargeInfo(), PlayerM::ClaimedOrUnknown);
    EXPECT_FALSE(hand::shows("Gift"));
}

TEST_F(Recharge, AGiftWhoseAnswerGotLostIsMarkedAsClaimed) {
    enter();
    localworld::credit(*player, *localworld::findProduct(kPack));
    localworld::countPayment(*player, 100);
    openGarden();
    hand::tap("vip_privilege_btn");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("pri_getBtn"); }));
    const auto page = [] { return dynamic_cast<const PageView&>(*hand::see("PageViewShow")).current(); };
    EXPECT_EQ(page(), 1);
    ASSERT_TRUE(play.loseAnswerTo("pri_getBtn"));
    EXPECT_EQ(hand::read("pri_getBtn"), "已领取");
    hand::tap("right_btn");
    hand::wait(0.5);
    NetController::askAgain();
    hand::wait(0.5);
    EXPECT_EQ(page(), 2) << "the player keeps his page";
    SceneM::returnMainCCSUI();

    SceneM::open<UIFristRechargeController>();
    hand::wait(0.3);
    hand::tap("Button_click");
    ASSERT_TRUE(play.loseAnswerTo("Button_get"));
    EXPECT_EQ(hand::read("Button_click"), "已领取");
}

TEST_F(Recharge, TheGiftsWindowClosesWithoutAnyReply) {
    enter();
    play.world.answers[msgid_P_OPFIRSTRECHARGETASK_REQ] = {{"ErrCode", errcode::server_busy}};
    SceneM::open<UIFristRechargeController>();
    hand::wait(0.3);
    hand::tap("Button_close");
    EXPECT_FALSE(SceneM::isOpen<UIFristRechargeController>());
}

TEST_F(Recharge, APlayerWhoDoesNotReadPaysForWhatHeGets) {
    enter();
    BlindPlayer blind(*player);
    blind.visits({MenuM::eMenu_Gcharge,
                  UIRechargeController2::kScreen.name,
                  [] { return std::string(); },
                  {"buyBtn", "PayBtn", "DeclineBtn", "vip_privilege_btn", "pri_getBtn", "right_btn"}});
    EXPECT_EQ(blind.playUntil([this] { return confirmed.size() > 3 ? "" : "pay four times"; }, 250), "");
    hand::wait(1);
    EXPECT_EQ(checks.size(), confirmed.size());
}

TEST(VipTexts, OnePairOfBracketsMarksAPart) {
    struct Case {
        const char *text, *before, *marked, *after;
    };
    for (const Case& now :
         {Case{"(60)钻石 6元", "", "60", "钻石 6元"}, Case{"多送(60)", "多送", "60", ""},
          Case{"买(2)次", "买", "2", "次"}, Case{"a ((b) c", "a (", "b", " c"}, Case{"((b) c) d", "", "(b) c", " d"},
          Case{"a) b (", "a) b (", "", ""}, Case{"", "", "", ""}}) {
        const MarkedText parts = splitMarked(now.text);
        EXPECT_EQ(parts.before, now.before);
        EXPECT_EQ(parts.marked, now.marked);
        EXPECT_EQ(parts.after, now.after);
    }
}
