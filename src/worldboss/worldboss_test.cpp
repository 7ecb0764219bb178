#include "localworld/WorldBoss.h"

#include "battle/BattleM.h"
#include "engine/EditBox.h"
#include "engine/Sound.h"
#include "framework/Audio.h"
#include "localworld/Rewards.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "uikit/MarkM.h"
#include "worldboss/BossCrowd.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossBattleResultController.h"
#include "worldboss/UIBossController.h"
#include "worldboss/UIBossDamageRankController.h"
#include "worldboss/UIBossRebornController.h"
#include "worldboss/UIBossShopBuyDlgController.h"
#include "worldboss/UIBossShopController.h"

#include <gtest/gtest.h>

using localworld::BossWar;

namespace {

constexpr Vec2 kRight{900, 300}, kLeft{120, 300}, kPortal{790, 200};

class BossLobby : public testing::Test {
protected:
    localworld::Player& enter(int level = 30, double comesIn = 0) {
        player = &play.enterAsVeteran(level, {{"Gold", 100}, {"BossCoin", 1000}});
        play.servers.first.watch = [this](int id, const Value&) { ++asked[id]; };
        war().begin(comesIn);
        open();
        return *player;
    }
    static void open() {
        MenuM::clickMenu(MenuM::eMenu_Boss);
        ASSERT_TRUE(isInLobby());
    }
    static bool isInLobby() {
        return hand::waitFor([] { return hand::see("Merchant") && hand::see(me()); }, 20) && BlindPlayer::rest();
    }
    static std::string me() { return "Player" + PlayerM::getPlayerId(); }
    BossWar war() { return {play.world, 1}; }

    /// Walks into the portal, and pays for a revival if need be. Gives false when others have felled the boss before.
    bool beginFight() {
        const auto begins = [] { return hand::see("PassBtn") || BossSceneM::data().bossID == BossSceneM::kHiddenBoss; };
        hand::tap(hand::see("Field")->toWorld(kPortal));
        EXPECT_TRUE(hand::waitFor([&] { return begins() || SceneM::isOpen<UIBossRebornController>(); }, 20));
        if (SceneM::isOpen<UIBossRebornController>()) {
            player->set("Gold", 100);
            hand::tap("Button_Reborn");
        }
        EXPECT_TRUE(hand::waitFor(begins, 20));
        return hand::see("PassBtn");
    }
    /// Watches a fight no longer than he must.
    static void watchFight() {
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("PassBtn"); }, 20));
        hand::tap("PassBtn");
        ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UIBossBattleResultController>(); }, 30));
    }
    /// The number of the sound that was begun last. A sound's number is one more than that of the one before.
    static int lastSound() {
        const int next = Audio::playSound("SFX_002");
        sound::stop(next);
        return next - 1;
    }
    /// Says what the lobby knows otherwise than the server, or nothing.
    std::string fault() {
        const BossWarData& known = BossSceneM::data();
        const std::tuple<const char*, int, int> numbers[] = {
            {"coins", PlayerM::getCoin(), (*player)["Coin"].integer()},
            {"diamonds", PlayerM::getGold(), (*player)["Gold"].integer()},
            {"dragon soul coins", known.dragonSoulNum, (*player)["BossCoin"].integer()}};
        for (const auto& [what, shown, real] : numbers)
            if (shown != real) return fmt::format("{} are {}, and {} are shown", what, real, shown);
        return {};
    }

    Playground play{{}, "EN"};
    localworld::Player* player = nullptr;
    std::map<int, int> asked;
};

}  // namespace

TEST_F(BossLobby, AWarFromTheFirstBlowToTheLast) {
    enter(60, 70);
    EXPECT_EQ(hand::read("Label_Coming"), "The dragon is nearly here");
    EXPECT_TRUE(hand::see("Boss"));
    hand::tap("Boss");
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("The dragon hasn't come yet"); }));
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("Portal"); }, 80));

    for (int fights = 1; war().boss() == BossSceneM::kFirstBoss; ++fights) {
        ASSERT_LT(fights, 40);
        SCOPED_TRACE(fights);
        const double coins = (*player)["Coin"].number(), souls = (*player)["BossCoin"].number();
        const int dealt = localworld::damageIn(war().hits(), player->id);
        if (!beginFight()) break;
        watchFight();
        const bool lives = war().boss() == BossSceneM::kFirstBoss;
        const double damage = BossSceneM::data().playerThisBattleDamage;
        EXPECT_EQ(hand::read("Damage"), Value(damage).text());
        EXPECT_EQ(lives ? localworld::damageIn(war().hits(), player->id) : dealt + damage, dealt + damage);
        EXPECT_EQ(hand::read("Coin/Label_Num"), Value((*player)["Coin"].number() - coins).text());
        EXPECT_EQ(hand::read("DragonSoul/Label_Num"), Value((*player)["BossCoin"].number() - souls).text());
        hand::tap("Button_Back");
        ASSERT_TRUE(isInLobby());
        EXPECT_EQ(fault(), "");
        NetController::sendMsg(msgid_P_OPBSMAP_REQ);
        const Value hits = war().ranking();  // a moment later, others have struck again
        hand::wait();
        EXPECT_EQ(BossSceneM::data().playerCurrDamage, localworld::damageIn(hits, player->id));
        EXPECT_EQ(BossSceneM::data().playerDamageRanking, localworld::rankIn(hits, player->id));
    }
    EXPECT_GT(war().ranking().size(), 1u) << "nobody else has struck him";
    EXPECT_FALSE(hand::see("Portal"));
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("Portal"); }, 70));
    EXPECT_EQ(BossSceneM::data().bossID, BossSceneM::kHiddenBoss);
    EXPECT_GE((*player)["MailLst"].size(), 1u);
}

TEST_F(BossLobby, WhoWaitsWhileOthersFellTheBossSeesHimFallAndTheNextOneComing) {
    enter();
    war().strike(player->id, "Mo", 300);
    war().strike(910001, "Brave Teapot", 1e9);
    BattleM::request(msgid_P_OPBSWAR_REQ);  // a blow that comes too late
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("The dragon has fallen. Something worse is waking..."); }));
    EXPECT_TRUE(hand::waitFor([] { return hand::read("Label_Boss_HP") == "0%"; }, 2));
    EXPECT_EQ(hand::read("Label_Curr_Damage"), "300");
    EXPECT_FALSE(hand::see("Portal"));
    EXPECT_TRUE(hand::see("Boss")) << "he has to fall before he goes";
    EXPECT_TRUE(hand::waitFor([] { return BossSceneM::data().bossID == BossSceneM::kHiddenBoss; }));
    EXPECT_FALSE(BossSceneM::CanBeatBoss());
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("Portal"); }, 70));
}

TEST_F(BossLobby, AWarThatEndsWithoutAVictorIsOverInTheLobbyToo) {
    enter();
    ASSERT_TRUE(hand::shows("Portal"));
    war().begin(50 * 60);  // the time is up, and the same boss comes again with all his life
    hand::tap("Boss");
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("The dragon comes in about 1 h"); }));
    EXPECT_FALSE(hand::see("Portal"));
    EXPECT_FALSE(BossSceneM::CanBeatBoss());
}

TEST_F(BossLobby, OnlyATapFightsShopsOrWalks) {
    enter();
    const auto place = [] { return hand::see(me())->position(); };
    const Vec2 stood = place();
    // The field follows the finger, so whatever a drag begins on lies under its end as well.
    hand::drag(hand::see("Merchant")->worldPosition() + Vec2{0, 60}, {60, 280});
    EXPECT_FALSE(SceneM::isOpen<UIBossShopController>());
    hand::drag(kRight, kLeft);
    hand::drag({500, 250}, {300, 250});
    EXPECT_EQ(asked[msgid_P_OPBSWAR_REQ], 0);
    EXPECT_EQ(place(), stood);

    hand::drag(kLeft, {930, 300});
    hand::drag(kLeft, {930, 300});
    hand::tap(Vec2{400, 150});
    hand::wait(0.5);
    EXPECT_EQ(place(), (Vec2{400, 150}));
    hand::tap(Vec2{400, 500});  // the sky
    hand::wait(0.5);
    EXPECT_EQ(place(), (Vec2{400, 150}));
    hand::tap(hand::see("Field")->toWorld(kPortal));
    hand::tap("Merchant");
    EXPECT_TRUE(SceneM::isOpen<UIBossShopController>());
    hand::wait(3);
    EXPECT_EQ(asked[msgid_P_OPBSWAR_REQ], 0) << "he arrives while the player looks at the goods";
}

TEST_F(BossLobby, ItsMenuTellsWhetherTasksCanBeClaimed) {
    enter();
    for (const bool waits : {true, false}) {
        NotificationCenter::postEvent(OnTipNtfTask{{.show = waits}});
        EXPECT_EQ(MarkM::hasShowExclamation(*hand::see("UIBoss/Task")), waits);
    }
}

TEST_F(BossLobby, PeopleComeGoAndSpeakAndNobodyStandsThereTwice) {
    enter();
    const auto count = [](std::string_view name) {
        int found = 0;
        for (const auto& child : hand::see("Field")->children()) found += child->name().starts_with(name);
        return found;
    };
    const auto others = [] { return static_cast<int>(BossSceneM::data().otherPlayer.size()); };
    EXPECT_GE(others(), 9);
    EXPECT_EQ(count("Player"), others() + 1);
    hand::tap(Vec2{400, 70});
    hand::wait(0.6);
    NetController::sendMsg(msgid_P_OPBSMAP_REQ);
    hand::wait(1);
    EXPECT_EQ(hand::see(me())->position(), (Vec2{400, 70})) << "a new look at the lobby moves nobody";
    EXPECT_EQ(count("Player"), others() + 1);
    EXPECT_EQ(count("Boss"), 1);
    EXPECT_EQ(count("Merchant"), 1);
    EXPECT_EQ(count("Portal"), 1);

    player->tell(msgid_P_OPBOSSMAPPLAYERIN_NTF,
                 {{"PlayerInfo", {{"PlayerID", 7}, {"Name", "Mo"}, {"SkinID", 999999}}}});
    player->tell(msgid_P_OPBOSSMAPPLAYERIN_NTF, {{"PlayerInfo", {{"PlayerID", 8}, {"Name", "Bo"}, {"SkinID", 7}}}});
    player->tell(msgid_P_OPBOSSMAPPLAYERIN_NTF, {{"PlayerInfo", {{"PlayerID", 8}, {"Name", "Bo"}, {"SkinID", 7}}}});
    player->tell(msgid_P_OPBOSSMAPPLAYERSPEAK_NTF, {{"PlayerID", 8}, {"Content", "Here I am\n!"}});
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("Here I am !"); }));
    EXPECT_EQ(count("Player8"), 1);
    BossCrowd& crowd = *getComponent<BossCrowd>(*hand::see("Field"));
    crowd.playerMove("8", {60, 60});
    const int steps = lastSound();
    EXPECT_TRUE(sound::playing(steps));
    crowd.delPlayer("8");
    EXPECT_FALSE(sound::playing(steps)) << "somebody who is gone still walks";
    EXPECT_EQ(count("Player8"), 0);
    EXPECT_FALSE(hand::reads("Here I am !"));
}

TEST_F(BossLobby, TheRankingOffersFriendshipWithAnybodyElse) {
    enter();
    war().strike(player->id, "Mo", 300);
    war().strike(910001, "Brave Teapot", 200);
    hand::tap("Button_Rank");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("Image_Cell#2"); }));
    EXPECT_EQ(hand::read("Image_Cell_Myself/Label_RankingNum"), "1");
    hand::tap("Image_Cell#1");
    EXPECT_FALSE(hand::see("FriendDialog"));
    hand::tap("Image_Cell#2");
    EXPECT_TRUE(hand::waitFor([] { return hand::see("FriendDialog") && hand::reads("Brave Teapot"); }));
}

TEST_F(BossLobby, TheRankInTheLastWarDoesNotStandBesideTheDamageInTheNext) {
    enter();
    war().strike(player->id, "Mo", 1e9);
    NetController::sendMsg(msgid_P_OPBSMAP_REQ);
    BlindPlayer::rest();
    hand::tap("Button_Rank");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("Image_Cell_Myself"); }));
    EXPECT_EQ(hand::read("Image_Cell_Myself/Label_RankingNum"), "1");
    hand::tap("Button_Close");
    EXPECT_TRUE(hand::waitFor([] { return BossSceneM::data().bossID == BossSceneM::kHiddenBoss; }));
    hand::wait(1.1);
    EXPECT_EQ(hand::read("Label_Curr_Damage"), "0");
    EXPECT_EQ(hand::read("Label_Curr_Ranking_Value"), "(Unranked)");
}

TEST_F(BossLobby, ARankWinsThePrizesOfItsBand) {
    enter();
    hand::tap("Button_Prize");
    ASSERT_TRUE(hand::waitFor([] { return !BossSceneM::data().bossPrizeRuleList.empty(); }));
    struct {
        int rank, souls, coins, diamonds;
    } const cases[] = {{1, 1000, 50000, 2500}, {7, 700, 5000, 1500}, {10, 700, 5000, 1500}, {11, 600, 3000, 1250}};
    for (const auto& [rank, souls, coins, diamonds] : cases)
        for (const auto& prize :
             {BossSceneM::GetPrize(rank), BossSceneM::GetPrizeInTable(BossSceneM::kHiddenBoss, rank)}) {
            ASSERT_TRUE(prize) << rank;
            EXPECT_EQ(std::tuple(prize->DragonSoul, prize->Coin, prize->itemType, prize->ItemNum),
                      std::tuple(souls, coins, 2, diamonds));
        }
    EXPECT_FALSE(BossSceneM::GetPrizeInTable(BossSceneM::kHiddenBoss, 0) || BossSceneM::GetPrizeInTable(0, 7));
}

TEST_F(BossLobby, WhatThePlayerSaysIsHeardIfItIsShortEnough) {
    enter();
    const std::string han = "龙";
    const auto times = [](const std::string& text, int count) {
        std::string all;
        for (int i = 0; i < count; ++i) all += text;
        return all;
    };
    const std::pair<std::string, bool> cases[] = {
        {"", false}, {times(han, 25), true}, {times(han, 26), false}, {times("a", 50), true},
        {" ", true}, {times("é", 50), true}};
    int heard = 0;
    for (const auto& [text, goes] : cases) {
        if (!text.empty()) hand::type("Edit_Chat", text);
        hand::tap("Button_Send");
        BlindPlayer::rest();
        EXPECT_EQ(asked[msgid_P_OPBOSSMAPPLAYERSPEAK_REQ], heard += goes) << text;
        EXPECT_EQ(hand::read("Edit_Chat").empty(), goes || text.empty()) << text;
        dynamic_cast<EditBox*>(hand::see("Edit_Chat"))->setText("");
    }
}

TEST_F(BossLobby, TheTraderSellsEachPlaceOnceAndOnlyForEnoughCoins) {
    enter();
    hand::tap("Merchant");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("Ware#10"); }));
    BlindPlayer::rest();
    hand::tap("Ware#10");
    EXPECT_EQ(hand::read("Label_BuyPriceValue"), "180");
    hand::tap("Button_OK");
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("Ware#10/soldOutSign"); }));
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(hand::read("UIBossShop/Owned"), "820");
    player->set("BossCoin", 5);
    hand::tap("Ware#9");  // the client still thinks that he has enough
    hand::tap("Button_OK");
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("Not enough dragon soul coins"); }));
    EXPECT_FALSE(hand::shows("Ware#9/soldOutSign"));
    hand::tap("UIBossShop/BackBtn");
    EXPECT_FALSE(SceneM::isOpen<UIBossShopController>());
}

TEST_F(BossLobby, ALogOutInTheMiddleOfAFightLosesNothing) {
    enter();
    hand::tap("Boss");
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("PassBtn"); }, 20));
    NetController::above().logOut();
    ASSERT_TRUE(Playground::atLogIn());
    hand::tap("loginLoginBtn");
    ASSERT_TRUE(Playground::inGame());
    open();
    EXPECT_EQ(fault(), "");
    EXPECT_GT(BossSceneM::data().playerCurrDamage, 0);
    EXPECT_EQ(BossSceneM::data().playerCurrDamage, localworld::damageIn(war().hits(), player->id));

    // While he thinks about a revival, somebody else fells the boss. Now there is nothing to pay for.
    hand::tap("Boss");
    for (int fights = 0; fights < 5 && !SceneM::isOpen<UIBossRebornController>(); ++fights) {
        watchFight();  // his team stood to the end of the last one
        hand::tap("Button_Back");
        ASSERT_TRUE(isInLobby());
        hand::tap("Boss");
    }
    ASSERT_TRUE(SceneM::isOpen<UIBossRebornController>());
    war().strike(910001, "Brave Teapot", 1e9);
    hand::tap("Button_Reborn");
    BlindPlayer::rest();
    EXPECT_EQ((*player)["Gold"].integer(), 100);
    EXPECT_FALSE(SceneM::isOpen<UIBossRebornController>());
    EXPECT_TRUE(hand::waitFor([] { return BossSceneM::data().bossID == BossSceneM::kHiddenBoss; }));
    EXPECT_FALSE(hand::see("Portal")) << "it leads nowhere";
}

TEST_F(BossLobby, WhatALostAnswerWouldHaveToldIsLearntAfterwards) {
    enter();
    hand::tap("Merchant");
    ASSERT_TRUE(hand::waitFor([] { return hand::see("Ware#10"); }));
    BlindPlayer::rest();
    hand::tap("Ware#10");
    ASSERT_TRUE(play.loseAnswerTo("Button_OK"));
    EXPECT_TRUE(hand::shows("Ware#10/soldOutSign"));
    EXPECT_EQ(fault(), "");
    hand::tap("Ware#9");
    hand::tap("Button_OK");
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("Ware#9/soldOutSign"); })) << "he can go on shopping";
    hand::tap("UIBossShop/BackBtn");

    ASSERT_TRUE(play.loseAnswerTo("Boss"));
    ASSERT_TRUE(isInLobby());
    EXPECT_EQ(fault(), "");
    EXPECT_EQ(BossSceneM::data().playerCurrDamage, localworld::damageIn(war().hits(), player->id));
    EXPECT_GT(BossSceneM::data().playerCurrDamage, 0);
    hand::tap("Boss");
    ASSERT_TRUE(SceneM::isOpen<UIBossRebornController>()) << "his team has fallen in the fight that he hasn't seen";
    ASSERT_TRUE(play.loseAnswerTo("Button_Reborn"));
    EXPECT_EQ(fault(), "");
    hand::tap("Boss");
    watchFight();
}

TEST_F(BossLobby, StrangeRepliesAreRefusedAtWorst) {
    enter();
    const Value fight{{"IsInWar", 0}, {"BossID", BossSceneM::kFirstBoss}, {"BossHp", 5}, {"BattleIf", Value::list()}};
    play.world.answers[msgid_P_OPBSWAR_REQ] = fight;
    hand::tap("Boss");
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("The dragon hasn't come yet"); }));
    EXPECT_FALSE(SceneM::isChanging());
    play.world.answers[msgid_P_OPBSSUPPORT_REQ] = {{"nNntNum", 900},
                                                   {"BpSupport", Value::list({{{"PlayerID", 3}, {"GetHP", -1}}})}};
    hand::tap("Button_Rank");
    ASSERT_TRUE(hand::waitFor([] { return SceneM::isOpen<UIBossDamageRankController>(); }));
    EXPECT_EQ(BossSceneM::data().playerDamageRankingList.size(), 1u);
    hand::tap("Button_Close");
    const auto thing = [](int id) { return Value{{"MainType", 1}, {"GoodID", id}, {"GoodNum", 1}}; };
    play.world.answers[msgid_P_OPBSSP_REQ] = {{"GridNum", 2}, {"GridInfo", Value::list({thing(29999), thing(20001)})}};
    hand::tap("Merchant");
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("Ware#2/Goods"); }));
    EXPECT_FALSE(hand::shows("Ware#1/Goods")) << "nobody knows what it is";
    hand::tap("UIBossShop/BackBtn");
    play.world.answers[msgid_P_OPBSMAP_REQ] = {
        {"PlayerNum", 1e9}, {"BossID", 5}, {"BossHp", 1e300}, {"LastCDTime", -1e300}};
    NetController::sendMsg(msgid_P_OPBSMAP_REQ);
    EXPECT_TRUE(hand::waitFor([] { return BossSceneM::data().otherPlayer.empty(); }));
    EXPECT_FALSE(hand::see("Boss"));
}

TEST_F(BossLobby, TheArrivalIsToldInHoursAndMinutes) {
    enter();
    const std::pair<double, const char*> cases[] = {
        {130, "The dragon comes in about 2 h"},   {119.9, "The dragon comes in about 1 h"},
        {45.5, "The dragon comes in about 1 h"},  {44.5, "The dragon comes within 45 min"},
        {29.5, "The dragon comes within 30 min"}, {5.5, "The dragon comes within 15 min"},
        {4.5, "The dragon is nearly here"}};
    for (const auto& [minutes, text] : cases) {
        war().begin(minutes * 60);
        NetController::sendMsg(msgid_P_OPBSMAP_REQ);
        EXPECT_TRUE(hand::waitFor([text = text] { return BossSceneM::data().bossComingNotify == text; }, 2)) << text;
        EXPECT_FALSE(BossSceneM::CanBeatBoss());
    }
}

TEST_F(BossLobby, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    enter(45);
    BlindPlayer blind(*player);
    blind.visits(
        {MenuM::eMenu_Boss, "UIBoss", [this] { return fault(); }, {"Boss", "Merchant", "Ware", "Button_Rank"}});
    for (const char* elsewhere :
         {MenuM::eMenu_Emb, MenuM::eMenu_Bag, MenuM::eMenu_Role, MenuM::eMenu_Task, MenuM::eMenu_Soc})
        MenuM::setOpener(elsewhere, [](const Value&) { return false; });
    const auto hasAsked = [this](int request) { return asked[request] > 0; };
    EXPECT_EQ(blind.playUntil(hasAsked, {msgid_P_OPBSWAR_REQ, msgid_P_OPBSSPBUY_REQ, msgid_P_OPBSSUPPORT_REQ}, 250),
              "");
}
