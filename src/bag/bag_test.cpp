#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "engine/Button.h"
#include "framework/SceneM.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

constexpr int kPotion = 20001, kGem = 21611, kBox = 30001, kHelmet = 901;

class BagTest : public testing::Test {
protected:
    localworld::Player& enter(std::map<int, int> bag) {
        player_ = &play_.enterAs([&](localworld::Player& player) { player.bag = bag; });
        return *player_;
    }
    static void openBag() {
        MenuM::clickMenu(MenuM::eMenu_Bag);
        waitForPage();
    }
    static void waitForPage() {
        ASSERT_TRUE(hand::waitFor([] { return !hand::read("PageName").empty(); }));
    }
    /// Sends a message to the client as if the server had said it.
    void say(int messageId, const char* json) {
        player_->tell(messageId, *Value::parse(json));
        hand::wait(0.1);
    }
    static std::string bag() {
        std::string all;
        for (const BagM::BagEntry& entry : BagM::getAllList()) all += fmt::format("{}:{} ", entry.id, entry.nNum);
        return all;
    }

    Playground play_;
    localworld::Player* player_ = nullptr;
};

}  // namespace

TEST_F(BagTest, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    localworld::Player& player = play_.enterAsVeteran(30);
    player.bag = {{901, 9}, {4106, 2}, {kPotion, 40}, {kGem, 5}, {21001, 99}, {53101, 14}};
    for (const int box : {30001, 30002, 30100, 30101, 30102, 30103}) player.bag[box] = 15;
    int opened = 0;
    play_.servers.first.watch = [&opened](int requestId, const Value&) { opened += requestId == msgid_P_USEGOODS_REQ; };
    BlindPlayer blind(player);
    blind.visits({MenuM::eMenu_Bag,
                  UIBagController::kScreen.name,
                  [&]() -> std::string {
                      std::map<int, int> shown;
                      for (const BagM::BagEntry& entry : BagM::getAllList())
                          if (entry.nNum != 0) shown[entry.id] = entry.nNum;
                      return shown == player.bag ? "" : "the bag holds other things";
                  },
                  {"Button_Use1", "Button_Sell2"}});
    EXPECT_EQ(blind.playUntil([&opened] { return opened > 0 ? "" : "open a box"; }, 150), "");
}

TEST_F(BagTest, ABoxTellsWhatItAddedAndWhatHasBecomeOfHeroes) {
    enter({{kBox, 2}, {kPotion, 3}, {kGem, 1}});
    openBag();
    say(msgid_P_USEGOODS_ACK,
        R"({"ErrCode": 0, "ID": 30001, "Num": 0, "EqpNum": 1, "EqpLst": [{"ID": 901, "PileCount": 1}],
        "GdsNum": 1, "GdsLst": [{"ID": 20001, "Num": 5}, {"ID": 20002, "Num": 5}], "Coin": 70, "CurCoin": 170, "HeroPopNum": 6,
        "HeroPopInfo": [{"PopType": 1, "SrcHeroID": 7, "HeroSoulNum": 1}, {"PopType": 2, "SrcHeroID": 7, "HeroSoulNum": 8},
                        {"PopType": 3, "SrcHeroID": 7, "HeroSoulNum": 9}, {"PopType": 4, "SrcHeroID": 7, "HeroSoulNum": 10},
                        {"PopType": 5, "SrcHeroID": 7, "HeroSoulNum": 11, "TargetHeroID": 8, "SubPopType": 2},
                        {"PopType": 5, "SrcHeroID": 7, "HeroSoulNum": 12, "TargetHeroID": 8, "SubPopType": 3}],
        "EncInfo": [{"ID": 3, "Param1": 100, "Param2": 0, "CurValue": 345}]})");
    std::string gained;
    for (const RewardEntry& reward : BagM::getBoxParams())
        gained += fmt::format("{}/{}/{} ", *reward.kind, reward.count, reward.id);
    EXPECT_EQ(gained, "4/1/901 4/2/20001 18/1/7 17/8/7 18/1/7 17/10/7 17/11/8 18/1/8 3/100/0 1/70/0 ");
    EXPECT_EQ(PlayerM::getCoin(), 170);
    EXPECT_EQ(PlayerM::getCurPhyStrength(), 345);
    EXPECT_EQ(bag(), "20001:5 21611:1 30001:0 901:1 ");

    // What comes back has its old place again.
    say(msgid_P_USEGOODS_ACK,
        R"({"ErrCode": 0, "ID": 30002, "Num": 0, "GdsNum": 1, "GdsLst": [{"ID": 30001, "Num": 4}]})");
    const std::string all = bag();
    EXPECT_EQ(all.find("20001:5 21611:1 30001:4 901:1 "), 0u);

    // What nobody has heard of can't get in.
    say(msgid_P_SELLITEM_ACK, R"({"ErrCode": 0, "ItemID": 3, "Num": 5})");
    say(msgid_P_USEGOODS_ACK, R"({"ErrCode": 0, "Num": 5, "GdsLst": [{"ID": 20003456, "Num": -7}]})");
    EXPECT_EQ(bag(), all);
}

TEST_F(BagTest, ABoxWhoseContentGotLostOnTheWayIsGoneAllTheSame) {
    localworld::Player& player = enter({{kBox, 1}});
    openBag();
    hand::tap("Item30001");
    hand::wait(0.4);
    play_.servers.first.faults.cut = true;
    hand::tap("Button_Use1");
    EXPECT_TRUE(hand::waitFor([] { return BagM::getNum(kBox) == 0; }));
    std::string real;
    for (const auto& [id, count] : player.bag) real += fmt::format("{}:{} ", id, count);
    EXPECT_EQ(bag(), real);
    EXPECT_FALSE(hand::see("Button_Use1"));
}

TEST_F(BagTest, ItsContentsAreAskedForWhenItOpensAndNotWhenItCloses) {
    enter({{kPotion, 7}});
    int asked = 0;
    play_.servers.first.watch = [&asked](int request, const Value&) { asked += request == msgid_P_OPENBAG_REQ; };
    openBag();
    hand::tap("UIBagTab/BackBtn");
    hand::wait(0.5);
    EXPECT_FALSE(SceneM::isOpen<UIBagController>());
    EXPECT_EQ(asked, 1);
}

TEST_F(BagTest, TheSellWindowSellsAsManyAsItSays) {
    localworld::Player& player = enter({{kPotion, 7}});
    const int coins = player["Coin"].integer();
    openBag();
    hand::tap("Item20001");
    hand::wait(0.4);
    hand::tap("Button_Sell1");
    hand::tap("btnEDes");
    EXPECT_EQ(hand::read("lebENum"), "1/7");
    EXPECT_FALSE(dynamic_cast<const Button&>(*hand::see("btnEDes")).bright());
    hand::tap("btnEMax");
    EXPECT_FALSE(dynamic_cast<const Button&>(*hand::see("btnEAdd")).bright());
    hand::tap("btnEAdd");
    hand::tap("btnEDes");
    EXPECT_EQ(hand::read("lebENum"), "6/7");
    const int total = std::stoi(hand::read("Label_SellPrice"));
    hand::tap("Button_Sell2");
    hand::wait(0.1);
    EXPECT_FALSE(hand::see("Button_Sell2"));
    EXPECT_EQ(player.bag[kPotion], 1);
    EXPECT_EQ(PlayerM::getCoin(), coins + total);
}

TEST_F(BagTest, TheSellWindowStaysOpenUntilTheSaleIsMade) {
    localworld::Player& player = enter({{kPotion, 7}});
    openBag();
    hand::tap("Item20001");
    hand::wait(0.4);
    hand::tap("Button_Sell1");
    hand::tap("btnEAdd");
    NetController::askAgain();  // as at midnight
    hand::wait(0.5);
    EXPECT_EQ(hand::read("lebENum"), "2/7");
    EXPECT_TRUE(play_.loseAnswerTo("Button_Sell2"));
    EXPECT_FALSE(hand::see("Button_Sell2"));
    EXPECT_EQ(player.bag[kPotion], 5);
}

TEST_F(BagTest, TheServerRefusesWhatNoBagCanGive) {
    localworld::Player& player = enter({{kPotion, 7}, {kBox, 1}});
    const auto before = player.bag;
    const double coins = player["Coin"].number();
    for (const auto& [id, count] : {std::pair(kPotion, 8), {kPotion, 0}, {kPotion, -1}, {kBox, 1}, {kGem, 1}, {0, 1}}) {
        NetController::sendMsg(msgid_P_SELLITEM_REQ, {{"ItemID", id}, {"SellNum", count}});
        hand::wait(0.1);
    }
    for (const auto& [id, count] : {std::pair(kPotion, 1), {kBox, 2}, {kBox, -1}, {kBox + 1, 1}}) {
        NetController::sendMsg(msgid_P_USEGOODS_REQ, {{"ID", id}, {"Num", count}});
        hand::wait(0.1);
    }
    EXPECT_EQ(player.bag, before);
    EXPECT_EQ(player["Coin"].number(), coins);
}

TEST_F(BagTest, AWayToAStrongholdLeadsBackToTheSameThingIfItIsStillThere) {
    localworld::Player& player = enter({{21001, 2}, {kHelmet, 1}});
    Value journey;
    MenuM::setOpener(MenuM::eMenu_Battle, [&](const Value& params) {
        journey = params;
        return true;
    });
    for (const int left : {5, 0}) {
        openBag();
        hand::tap("ImageView_material");
        hand::tap("Item21001");
        hand::wait(0.4);
        const auto opens = [] { return dynamic_cast<const Button&>(*hand::see("Button_EquipDetail")).bright(); };
        EXPECT_TRUE(opens());
        hand::tap("Button_EquipDetail");
        hand::wait(0.4);
        EXPECT_FALSE(opens()) << "its list is open already";
        hand::tap(hand::see("ScrollView_CopyList/Go")->worldPosition());
        EXPECT_FALSE(SceneM::isOpen<UIBagController>());
        EXPECT_GT(journey["nType"].integer(), 0);
        left > 0 ? void(player.bag[21001] = left) : void(player.bag.erase(21001));

        const auto back = GameM::popScene(MenuM::eMenu_Battle);
        ASSERT_TRUE(back);
        MenuM::clickMenu(back->key, back->value);
        waitForPage();
        EXPECT_EQ(hand::read("PageName"), "材料");
        EXPECT_EQ(hand::see("Panel_BoxDetail") != nullptr, left > 0);
        if (left > 0) {
            EXPECT_NE(hand::read("Label_HaveNum").find("5"), std::string::npos);
        }
        SceneM::close<UIBagController>();
    }
    MenuM::setOpener(MenuM::eMenu_Battle, [](auto&) { return false; });
}
