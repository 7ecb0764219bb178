#include "bag/BagM.h"
#include "bag/UIBagController.h"
#include "base/Chance.h"
#include "db/DB.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Touch.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "localworld/Daily.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/PlayerM.h"
#include "recruit/Decoys.h"
#include "recruit/DrawResults.h"
#include "recruit/UIDrawController.h"
#include "recruit/UIPubController.h"
#include "recruit/UnseenDraws.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>

namespace {

class RecruitTest : public testing::Test {
protected:
    RecruitTest() : play_({}, "EN") {}

    /// A player with that money before the altar, whose first free draws are behind him.
    localworld::Player& enter(double coins, double diamonds) {
        const Value drawn{{"Drawn", true}, {"Paid", true}, {"FreeAt", timing::calendar() + 600}};
        player_ =
            &play_.enterAsVeteran(30, {{"Coin", coins}, {"Gold", diamonds}, {"CoinChest", drawn}, {"GemChest", drawn}});
        play_.servers.first.watch = [this](int id, const Value&) { asked_[id]++; };
        return *player_;
    }
    template <class Screen>
    void open() {
        SceneM::open<Screen>();
        hand::wait(0.1);
    }
    /// Like hand::waitFor, but in long frames, because a reveal takes seconds.
    static bool waitFor(const std::function<bool()>& condition, double seconds = 10) {
        constexpr double kFrame = 0.2;
        for (double left = seconds; left > 0 && !condition(); left -= kFrame) stage::frame(kFrame);
        return condition();
    }
    /// Draws, and stands in the city again before the answer comes, because the player was told that the server is
    /// silent.
    void drawLate(const char* button, double seconds) {
        hand::wait(0.5);
        play_.servers.first.faults.delay = seconds;
        ASSERT_TRUE(tapSoon(button));
        hand::wait(0.1);
        play_.servers.first.faults.delay = 0;
        ASSERT_TRUE(Playground::giveUpWaiting());
    }
    /// Taps as soon as the widget can be touched.
    static bool tapSoon(const char* widget) {
        return waitFor([widget] { return touches::enabled() && hand::shows(widget); }) && hand::tap(widget);
    }
    /// Goes through everything that a reveal shows, as fast as a finger can, until another draw is offered.
    static void tapThrough() {
        waitFor(
            [] {
                if (!touches::enabled()) return false;
                if (hand::shows("AgainBtn")) return true;
                if (hand::shows("Hero"))
                    hand::tap(Vec2{480, 20});
                else if (hand::shows("DrawShow/Image_DetailBg"))
                    hand::tap(Vec2{480, 20});
                return false;
            },
            60);
    }

    std::map<int, int> asked_;  // to the last moment of the game
    Playground play_;
    localworld::Player* player_ = nullptr;
};

}  // namespace

TEST_F(RecruitTest, ThirtyDrawsAsFastAsAFingerCan) {
    constexpr int kDraws = 30;
    localworld::Player& player = enter(1e7, 1e6);
    open<UIDrawController>();
    ASSERT_TRUE(tapSoon("Btn_One1"));
    for (int i = 1; i <= kDraws; ++i) {
        ASSERT_TRUE(waitFor([] { return touches::enabled() && hand::shows("DrawShow/Card1"); }));
        ASSERT_FALSE(hand::tap("CoinAdd")) << "the altar sells coins behind the curtains";
        ASSERT_TRUE(tapSoon(fmt::format("DrawShow/Card{}", 1 + i % 10).c_str()));
        tapThrough();
        ASSERT_EQ(asked_[msgid_P_USEPACKAGE_REQ], i);
        ASSERT_EQ(PlayerM::getCoin(), player["Coin"].integer());
        ASSERT_EQ(PlayerM::getCoin(), 10000000 - i * 10000);
        if (i < kDraws) {
            ASSERT_TRUE(tapSoon("AgainBtn"));
        }
    }
    ASSERT_TRUE(tapSoon("ReturnBtn"));
    hand::wait(0.5);
    ASSERT_TRUE(hand::tap("Btn_Set2"));
    tapThrough();
    EXPECT_EQ(PlayerM::getGold(), 1000000 - 18800);
    EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
}

TEST_F(RecruitTest, WhoTapsOnThroughADrawPaysForNoOther) {
    const struct {
        const char* button;
        Vec2 finger;
        bool leaves;
    } cases[] = {{"Btn_One1", {480, 142}, false},  // where another draw is offered
                 {"Btn_Set2", {480, 142}, false},
                 {"Btn_Set2", {356, 66}, true}};  // where the screen behind offers one
    const auto pass = [](double seconds) { waitFor([] { return false; }, seconds); };
    for (const auto& [button, finger, leaves] : cases)
        for (const double rhythm : {0.3, 0.9}) {
            SCOPED_TRACE(fmt::format("{} at {}, every {} s", button, finger.x, rhythm));
            enter(1e6, 1e6);
            asked_.clear();
            open<UIDrawController>();
            ASSERT_TRUE(tapSoon(button));
            if (std::string(button) == "Btn_One1") {
                ASSERT_TRUE(tapSoon("DrawShow/Card1"));
            }
            const auto isOver = [leaves = leaves] { return leaves ? !hand::see("DrawShow") : hand::shows("AgainBtn"); };
            for (double passed = 0, over = 0; passed < 60 && over < 1.2; passed += rhythm) {
                hand::tap(finger);
                pass(rhythm);
                if (isOver()) over += rhythm;
            }
            EXPECT_TRUE(isOver());
            EXPECT_EQ(asked_[msgid_P_USEPACKAGE_REQ], 1);
            pass(1);
            hand::tap(finger);
            pass(1);
            EXPECT_EQ(asked_[msgid_P_USEPACKAGE_REQ], 2) << "he means it now";
            UnseenDraws::forget(UnseenDraws::latest());  // or a window would tell the next player of this draw
            play_.world.players.clear();
        }
}

TEST_F(RecruitTest, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    localworld::Player& player = enter(4e5, 3e4);
    BlindPlayer blind(player);
    blind.visits({MenuM::eMenu_DHero, UIDrawController::kScreen.name, [&player]() -> std::string {
                      const int used = localworld::Daily{"FreeCoinDraws"}.count(player);
                      return DrawMgr::getCoinInfo().FreeNum == used ? "" : "other draws are free";
                  }});
    blind.visits({MenuM::eMenu_Pub, UIPubController::kScreen.name, [&player]() -> std::string {
                      const int used = localworld::Daily{"SoulGatherings"}.count(player);
                      return hand::read("Count") == fmt::format("{}/2", 2 - used) ? "" : "other gatherings are left";
                  }});
    const auto hasAsked = [this](int request) { return asked_[request] > 10; };
    EXPECT_EQ(blind.playUntil(hasAsked, {msgid_P_USEPACKAGE_REQ, msgid_P_PLEASEH_REQ}, 500), "");
}

TEST_F(RecruitTest, ThePlayerFindsInTheOpenBagWhatHeHasDrawn) {
    localworld::Player& player = enter(4e5, 3e4);
    open<UIBagController>();
    open<UIDrawController>();
    ASSERT_TRUE(tapSoon("Btn_Set1"));
    tapThrough();
    SceneM::close<UIDrawController>();
    hand::wait(0.5);
    for (const auto& [item, count] : player.bag) EXPECT_EQ(BagM::getNum(item), count) << item;
}

TEST_F(RecruitTest, TheBadgeOfTheFirstDrawIsGoneAsSoonAsADrawHasKeptItsPromise) {
    for (const double money : {0, 1980}) {
        const double freeAt = money > 0 ? timing::calendar() + 600 : 0;
        enter(0, money).set("GemChest", Value::object({{"Drawn", true}, {"FreeAt", freeAt}}));
        open<UIDrawController>();
        ASSERT_TRUE(hand::shows("FirstPromise"));
        ASSERT_TRUE(tapSoon("Btn_One2"));
        ASSERT_TRUE(tapSoon("DrawShow/Card1"));
        tapThrough();
        ASSERT_TRUE(tapSoon("ReturnBtn"));
        hand::wait(0.5);
        EXPECT_TRUE(hand::shows("TenPromise")) << money;
        EXPECT_FALSE(hand::shows("FirstPromise")) << money;
        play_.world.players.clear();
    }
}

TEST_F(RecruitTest, ADrawWhoseAnswerGotLostCountsAllTheSame) {
    localworld::Player& player = enter(1e6, 1e6);
    player.set("CoinChest", Value::object({{"Drawn", true}}));
    open<UIDrawController>();
    play_.servers.first.faults.cut = true;
    ASSERT_TRUE(tapSoon("Btn_One1"));
    EXPECT_TRUE(waitFor([] { return DrawMgr::getCoinInfo().FreeNum == 1; }));
    EXPECT_TRUE(tapSoon("PrizesOk"));
    EXPECT_TRUE(tapSoon("Btn_One1"));
    EXPECT_TRUE(tapSoon("DrawShow/Card1"));
    EXPECT_EQ(PlayerM::getCoin(), 1000000 - 10000);
}

TEST_F(RecruitTest, ThePrizesOfADrawWhoseAnswerGotLostAreShown) {
    localworld::Player& player = enter(0, 1e6);
    open<UIDrawController>();
    hand::wait(0.5);
    for (const char* button : {"Btn_Set2", "Btn_One2"}) {
        SCOPED_TRACE(button);
        const std::map<int, int> bag = player.bag, souls = player.souls;
        const std::size_t heroes = player.heroes.size();
        ASSERT_TRUE(play_.loseAnswerTo(button));
        ASSERT_TRUE(hand::shows("UIDrawPrizes"));
        std::size_t won = player.heroes.size() - heroes;
        for (const auto& [all, before] : {std::pair{&player.bag, &bag}, {&player.souls, &souls}})
            for (const auto& [id, count] : *all) won += !before->contains(id) || before->at(id) != count;
        EXPECT_TRUE(hand::see(fmt::format("Prizes/Reward{}", won)));
        EXPECT_FALSE(hand::see(fmt::format("Prizes/Reward{}", won + 1)));
        EXPECT_TRUE(hand::tap("PrizesOk"));
        hand::wait(0.2);
    }
    EXPECT_EQ(PlayerM::getGold(), 1000000 - 18800 - 1980);

    play_.servers.first.cutAll();  // no draw was on its way
    hand::wait(4);
    EXPECT_FALSE(hand::shows("UIDrawPrizes"));

    // Something else has come, too, so nobody can tell what was drawn.
    constexpr int kBox = 30001;
    play_.servers.first.faults.drop = true;
    hand::tap("Btn_Set2");
    hand::wait(0.5);
    player.bag[kBox] += 1;
    play_.servers.first.faults.drop = false;
    play_.servers.first.cutAll();
    EXPECT_TRUE(hand::waitFor([] { return hand::reads("Your last draw is paid"); }, 5));
    EXPECT_FALSE(hand::shows("UIDrawPrizes"));
}

TEST_F(RecruitTest, ThePrizesOfALateAnswerAreToldInTheCityOrAfterTheFight) {
    enter(0, 1e6);
    for (const bool fights : {false, true}) {
        SCOPED_TRACE(fights);
        open<UIDrawController>();
        drawLate("Btn_Set2", 18);
        if (fights) SceneM::run("battleScene");
        hand::wait(4);
        EXPECT_EQ(hand::shows("UIDrawPrizes"), !fights);
        if (fights) SceneM::run("mainScene");
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("UIDrawPrizes"); }));
        EXPECT_TRUE(hand::see("Prizes/Reward10"));
        SceneM::returnMainCCSUI();  // as a guide does; the player hasn't read it yet
        ASSERT_TRUE(hand::waitFor([] { return hand::shows("UIDrawPrizes"); }));
        EXPECT_TRUE(hand::tap("PrizesOk"));
        hand::wait(1);
        EXPECT_FALSE(hand::shows("UIDrawPrizes"));
    }
}

TEST_F(RecruitTest, ALateAnswerAndTheNextDrawAreBothShown) {
    enter(1e6, 1e6);
    open<UIDrawController>();
    drawLate("Btn_Set2", 18);
    open<UIDrawController>();
    play_.servers.first.faults.delay = 4;
    ASSERT_TRUE(tapSoon("Btn_One1"));
    tapThrough();
    play_.servers.first.faults.delay = 0;
    EXPECT_TRUE(tapSoon("AgainBtn"));  // once more ten for diamonds, which have just been shown
    tapThrough();
    EXPECT_EQ(PlayerM::getGold(), 1000000 - 2 * 18800);
    EXPECT_TRUE(tapSoon("ReturnBtn"));
    ASSERT_TRUE(hand::waitFor([] { return hand::shows("UIDrawPrizes"); }));
    EXPECT_TRUE(hand::see("Prizes/Reward1"));
    EXPECT_FALSE(hand::see("Prizes/Reward2"));
}

TEST_F(RecruitTest, TheAnswerAfterOneThatNeverCameBelongsToItsOwnDraw) {
    constexpr double kNever = 1e6;
    enter(1e6, 1e6).set("CoinChest", Value::object({{"Drawn", true}}));
    open<UIDrawController>();
    drawLate("Btn_One2", kNever);
    open<UIDrawController>();
    for (const char* button : {"Btn_One1", "AgainBtn"}) {
        ASSERT_TRUE(tapSoon(button));
        ASSERT_TRUE(tapSoon("DrawShow/Card1"));
        tapThrough();
    }
    EXPECT_EQ(PlayerM::getCoin(), 1000000 - 10000);
    EXPECT_EQ(PlayerM::getGold(), 1000000 - 1980);
}

TEST_F(RecruitTest, NobodyDrawsBeforeThePricesAreThere) {
    enter(0, 1e6);
    localworld::GameServer& server = play_.servers.first;
    server.faults.drop = true;
    open<UIDrawController>();
    server.faults.drop = false;
    server.cutAll();
    // The screen asks once more without being covered, and the answer takes its time.
    Owner resumed;
    NotificationCenter::listen<ResumedEvent>(resumed, [&server] { server.faults.delay = 5; });
    hand::wait(4);
    hand::tap("Btn_Set2");
    hand::wait(0.5);
    EXPECT_EQ(asked_[msgid_P_USEPACKAGE_REQ], 0);
    server.faults.delay = 0;
    hand::wait(5);
    hand::tap("Btn_Set2");
    hand::wait(0.5);
    EXPECT_EQ(asked_[msgid_P_USEPACKAGE_REQ], 1);
}

TEST_F(RecruitTest, APlayerWhoHasToLogInAgainIsToldOfHisLastDraw) {
    enter(0, 1e6);
    open<UIDrawController>();
    hand::wait(0.5);
    localworld::GameServer& server = play_.servers.first;
    play_.world.answers[msgid_P_RECONNECT_REQ] = {{"ErrCode", errcode::relogin_need}};
    server.faults.drop = true;
    ASSERT_TRUE(tapSoon("Btn_Set2"));
    hand::wait(0.5);
    server.faults.drop = false;
    server.cutAll();
    ASSERT_TRUE(waitFor([] { return hand::reads("You've been logged out"); }));
    hand::tap("SystemDlg/OkBtn");
    ASSERT_TRUE(Playground::atLogIn());
    play_.world.answers.clear();
    ASSERT_TRUE(hand::tap("loginLoginBtn"));
    ASSERT_TRUE(Playground::inGame());
    EXPECT_TRUE(hand::waitFor([] { return hand::shows("UIDrawPrizes"); }));
}

TEST_F(RecruitTest, TheGoldenButtonIsTheBestDrawThatThePlayerCanHave) {
    const struct {
        bool freeCoins, freeDiamonds;
        double coins, diamonds;
        const char* best;
    } cases[] = {{true, true, 0, 0, "Btn_One2"},          {true, false, 1e6, 1e6, "Btn_One1"},
                 {false, false, 1e6, 1e6, "Btn_Set2"},    {false, false, 1e6, 18799, "Btn_Set1"},
                 {false, false, 89999, 1980, "Btn_One2"}, {false, false, 9999, 1979, ""}};
    for (const auto& now : cases) {
        SCOPED_TRACE(now.best);
        localworld::Player& player = enter(now.coins, now.diamonds);
        if (now.freeCoins) player.set("CoinChest", Value::object({{"Drawn", true}}));
        if (now.freeDiamonds) player.set("GemChest", Value::object({{"Drawn", true}}));
        open<UIDrawController>();
        hand::wait(0.2);
        for (const char* button : {"Btn_One1", "Btn_Set1", "Btn_One2", "Btn_Set2"}) {
            const auto& face = dynamic_cast<const Sprite&>(*hand::see(button)->children().front());
            EXPECT_EQ(face.pictureName().find("kit_gold") != std::string::npos, std::string(button) == now.best);
        }
        play_.world.players.clear();
    }
}

TEST_F(RecruitTest, TouchesComeBackWhateverBecomesOfADraw) {
    enter(5000, 0);
    open<UIDrawController>();
    const std::pair<const char*, std::function<void()>> fates[] = {{"refused", [] { hand::tap("CancelBtn"); }},
                                                                   {"unanswered", [this] {
                                                                        play_.servers.first.faults.drop = false;
                                                                        play_.servers.first.cutAll();
                                                                        waitFor([] { return false; }, 20);
                                                                    }}};
    for (const auto& [fate, mend] : fates) {
        play_.servers.first.faults.drop = std::string(fate) == "unanswered";
        ASSERT_TRUE(tapSoon("Btn_One1")) << fate;
        hand::wait(0.5);
        mend();
        EXPECT_TRUE(touches::enabled()) << fate;
        EXPECT_FALSE(hand::see("DrawShow")) << fate;
        if (hand::see("UIPopupWin")) hand::tap("CancelBtn");
    }

    play_.world.players.rbegin()->second.set("Coin", 20000);
    const Node& button = *hand::see("Btn_One1");
    const Vec2 finger = button.worldCenter();
    touches::begin(finger);
    play_.servers.first.cutAll();
    hand::wait();
    touches::end(finger);  // the request can't be sent any more
    waitFor([] { return false; }, 5);
    ASSERT_TRUE(tapSoon("Btn_One1"));
    hand::wait(1);
    SceneM::close<UIDrawController>();
    hand::wait(0.1);
    EXPECT_TRUE(touches::enabled());
}

TEST_F(RecruitTest, RepliesWithNothingInThemLeaveAUsableScreen) {
    localworld::Player& player = enter(1e6, 1e6);
    const auto say = [&](int message, const Value& reply) {
        player.tell(message, reply);
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}),
                               false);  // the server tells its news after a request
        hand::wait(0.1);
    };
    open<UIDrawController>();
    DrawMgr::setType(DrawMgr::DiamondTen);
    say(msgid_P_USEPACKAGE_ACK, {{"ErrCode", 0}, {"ItemInfo", Value::list()}});
    EXPECT_FALSE(hand::see("DrawShow"));
    EXPECT_TRUE(hand::tap("Btn_One1"));
    EXPECT_TRUE(tapSoon("DrawShow/Card1"));
    SceneM::close<UIDrawController>();

    open<UIPubController>();
    say(msgid_P_OPPUBTAB_ACK, {{"ErrCode", 2}});
    EXPECT_TRUE(hand::reads(getTips(2)));
    EXPECT_FALSE(hand::see("Btn_StarOk")->enabled());
    hand::drag({400, 300}, {200, 300});
    hand::tap(Vec2{360, 240});
    EXPECT_FALSE(hand::shows("Img_Info"));
}

TEST_F(RecruitTest, TheWayBackWorksWhileARevealIsLeaving) {
    enter(1e6, 0);
    open<UIDrawController>();
    tapSoon("Btn_One1");
    tapSoon("DrawShow/Card1");
    tapThrough();
    ASSERT_TRUE(tapSoon("ReturnBtn"));
    ASSERT_TRUE(hand::tap("TopBar/BackBtn"));
    EXPECT_FALSE(SceneM::isOpen<UIDrawController>());
    hand::wait(1);
    EXPECT_TRUE(touches::enabled());
}

TEST_F(RecruitTest, TheAltarTellsWhenADrawIsFree) {
    localworld::Player& player = enter(5000, 1e6);
    player.set("CoinChest", Value::object({{"FreeAt", timing::calendar() + 3}}));
    open<UIDrawController>();
    EXPECT_EQ(hand::read("Label_CoinCD"), "00:02");
    EXPECT_EQ(hand::read("Label_CostOne1"), "10000");
    EXPECT_EQ(hand::see("Label_CostOne1")->color(), ccs::COLOR_G_RED);
    EXPECT_EQ(hand::read("Label_GoldCD"), "09:59");
    hand::wait(2);
    EXPECT_EQ(hand::read("Label_CoinCD"), "00:00");
    EXPECT_EQ(hand::read("Label_CostOne1"), "10000");
    hand::wait(1);
    EXPECT_EQ(hand::read("Label_CostOne1"), "Free today: 5/5");
    EXPECT_NE(hand::see("Label_CostOne1")->color(), ccs::COLOR_G_RED);
    tapSoon("Btn_One1");
    tapSoon("DrawShow/Card10");
    tapThrough();
    EXPECT_EQ(PlayerM::getCoin(), 5000);
    EXPECT_EQ(DrawMgr::getCoinInfo().FreeNum, 1);
}

TEST(DrawResults, LeaveOutWhatMakesNoSense) {
    files::setSearchFolders({".", "build/painted"});
    const Value item{{"Type", 0}, {"BusinessID", 20003}, {"Num", 3}, {"TotalNum", 10}};
    const auto hero = [](int index) { return Value::object({{"Type", 1}, {"HeroIndex", index}}); };
    const auto outcome = [](int type, int subType, int star) {
        return Value::object({{"PopType", type},
                              {"SubPopType", subType},
                              {"SrcHeroID", 3},
                              {"TargetHeroID", 4},
                              {"SrcSoulNum", 5},
                              {"HeroSoulNum", 30},
                              {"PackageStar", star}});
    };
    const struct {
        const char* what;
        Value entry, outcome;
        int type, kind, id, star;  // a type below 0 is no result
    } cases[] = {
        {"a thing", item, {}, SingleDrawItem::Item, 4, 20003, 0},
        {"a thing that no table knows", {{"Type", 0}, {"BusinessID", 99999999}}, {}, -1, 0, 0, 0},
        {"a new hero", hero(0), outcome(1, 0, 2), SingleDrawItem::NewHero, 18, 3, 2},
        {"souls", hero(0), outcome(2, 0, 2), SingleDrawItem::Souls, 4, 3, 0},
        {"an owned hero", hero(0), outcome(4, 0, 3), SingleDrawItem::OwnedHero, 18, 3, 3},
        {"souls of another hero", hero(0), outcome(5, 2, 0), SingleDrawItem::Souls, 4, 4, 0},
        {"another hero", hero(0), outcome(5, 3, 1), SingleDrawItem::HeroInstead, 18, 4, 1},
        {"a strange outcome", hero(0), outcome(5, 4, 1), -1, 0, 0, 0},
        {"six stars", hero(0), outcome(1, 0, 6), SingleDrawItem::NewHero, 18, 3, 0},
        {"an outcome that isn't there", hero(1), outcome(1, 0, 1), -1, 0, 0, 0},
        {"an outcome before the first", hero(-1), outcome(1, 0, 1), -1, 0, 0, 0},
    };
    for (const auto& one : cases) {
        const Value reply{{"ItemInfo", Value::list({one.entry})}, {"HeroPopInfo", Value::list({one.outcome})}};
        DMLottery::init(reply);
        const auto& drawn = DMLottery::getOneReward();
        EXPECT_EQ(drawn.has_value(), one.type >= 0) << one.what;
        if (!drawn || one.type < 0) continue;
        EXPECT_EQ(drawn->nType, one.type) << one.what;
        EXPECT_EQ(drawn->params.kind, one.kind) << one.what;
        EXPECT_EQ(drawn->params.id, one.id) << one.what;
        EXPECT_EQ(drawn->nStar, one.star) << one.what;
        EXPECT_EQ(drawn->had, one.type == SingleDrawItem::Item ? 7 : 5) << one.what;
    }

    Value::List crowd(12, item);
    crowd[2] = {{"Type", 0}, {"BusinessID", 20003}, {"Num", 3}, {"TotalNum", 13}};
    crowd[3] = hero(0);
    crowd[8] = hero(7);
    DMCoinTen::init({{"ItemInfo", crowd}, {"HeroPopInfo", Value::list({outcome(1, 0, 1)})}});
    ASSERT_EQ(DMCoinTen::getAllList().size(), 9u);
    EXPECT_EQ(DMCoinTen::getAllList()[2].had, 7);
    EXPECT_EQ(DMCoinTen::getAllList()[3].nType, TenDrawItem::WholeHero);
    EXPECT_EQ(DMCoinTen::getAllList()[8].index, 10);
}

TEST(Decoys, FollowTheRatesAndNeverRunOut) {
    chance::seed(3);
    const auto classes = [](int first, int second, int third) {
        std::set<int> seen;
        for (int i = 0; i < 50; ++i) {
            const auto decoys = drawDecoys({{"TypeRate1", first}, {"TypeRate2", second}, {"TypeRate3", third}});
            EXPECT_EQ(decoys.size(), 9u);
            for (const RewardEntry& decoy : decoys) seen.insert(decoy.id);
        }
        return seen;
    };
    std::set<int> second;
    for (const Value& row : DB::getTable("packagedetailprop"))
        if (row["Type"].integer() == 2) second.insert(row["BusinessID"].integer());
    EXPECT_EQ(classes(0, 100, 0), second);
    EXPECT_GT(classes(0, 0, 0).size(), second.size());
}

TEST_F(RecruitTest, TheCarouselSettlesOnTheNearestHero) {
    enter(1e6, 1e6).souls.clear();
    open<UIPubController>();
    const auto carousel = [] { return getComponent<PubCarousel>(*hand::see("UIPub")); };
    const auto at = [&](int index) { return hand::see(fmt::format("Panel_HeroImg/Guest#{}", index + 1))->position(); };
    const int start = carousel()->chosen();
    ASSERT_GT(start, 3);
    const struct {
        float way;
        int steps;
    } drags[] = {{-59, 0}, {-60, 0}, {-61, 1}, {-180, 1}, {-181, 2}, {61, -1}, {200, -2}};
    for (const auto& drag : drags) {
        const int before = carousel()->chosen();
        hand::drag({400, 300}, {400 + drag.way, 300});
        EXPECT_EQ(carousel()->chosen(), before + drag.steps) << drag.way;
        EXPECT_EQ(at(carousel()->chosen()), (Vec2{360, 170}));
        EXPECT_EQ(at(carousel()->chosen() - 3), (Vec2{110, 420}));
    }
    touches::begin({400, 300});
    touches::move({220, 300});
    EXPECT_EQ(at(carousel()->chosen() + 1), (Vec2{240, 210}));
    touches::end({220, 300});
    for (int i = 0; i < 12; ++i) hand::drag({100, 300}, {700, 300});
    EXPECT_EQ(carousel()->chosen(), 0);
}

TEST_F(RecruitTest, SoulsAreGatheredUntilAHeroJoins) {
    localworld::Player& player = enter(1e6, 1e6);
    constexpr int kFox = 2;
    player.heroes.erase(kFox);
    for (const Value& row : DB::getTable("heropubposprop")) player.souls[row["HeroID"].integer()] = 8;
    open<UIPubController>();
    for (int i = 0; i < 12; ++i) hand::drag({100, 300}, {700, 300});
    EXPECT_EQ(hand::read("Label_LB"), "8/10") << "whoever hasn't come yet stands first";
    SceneM::close<UIPubController>();
    player.set("Stars", Value::object({{"4", 3}}));
    open<UIPubController>();
    EXPECT_EQ(hand::read("Label_LB"), "8/10");
    hand::tap("Btn_StarOk");
    hand::wait(0.1);
    EXPECT_EQ(hand::read("Label_LB"), "9/10");
    EXPECT_EQ(PlayerM::getCoin(), 1000000 - 2000);
    EXPECT_EQ(hand::read("Count"), "1/2");
    hand::wait(5);
    EXPECT_EQ(hand::read("Time"), "09:55");

    hand::tap("Btn_StarOk");  // too early: the wait can be skipped
    hand::tap("OkBtn");
    hand::wait(0.1);
    EXPECT_EQ(PlayerM::getGold(), 1000000 - 10);
    EXPECT_EQ(hand::read("Time"), "00:00");
    hand::tap("Btn_StarAdvOK");
    hand::tap("OkBtn");
    hand::wait(0.1);
    EXPECT_TRUE(hand::shows("Img_GainHero"));
    EXPECT_EQ(PlayerM::getGold(), player["Gold"].integer());
    EXPECT_TRUE(player.heroes.contains(kFox));
    hand::tap("Img_GainHero");
    EXPECT_FALSE(hand::shows("Img_GainHero"));
    EXPECT_NE(hand::read("Label_LB").find("/20"), std::string::npos);
}

TEST_F(RecruitTest, TheTavernSellsTheEndOfAWaitOnlyWhileItLasts) {
    localworld::Player& player = enter(1e6, 1e6);
    player.set("SoulGatheringAt", timing::calendar() + 5);
    open<UIPubController>();
    hand::tap("Btn_StarOk");
    EXPECT_TRUE(hand::shows("Img_Ask"));
    hand::wait(6);
    EXPECT_FALSE(hand::shows("Img_Ask"));
    EXPECT_TRUE(hand::shows("UntilNext"));
    SceneM::close<UIPubController>();

    localworld::Daily{"SoulGatherings"}.add(player, 2);
    open<UIPubController>();
    EXPECT_EQ(hand::read("Count"), "0/2");
    EXPECT_FALSE(hand::shows("UntilNext")) << "today there is no next one";
}

TEST_F(RecruitTest, TheTavernAsksForNothingThatAHeroDoesNotNeed) {
    localworld::Player& player = enter(1e6, 1e6);
    constexpr int kFox = 2;
    player.set("SoulGatheringAt", timing::calendar() + 600);
    player.set("Stars", Value::object({}));  // so only his own heroes are in the tavern
    player.souls.clear();
    for (auto& [id, hero] : player.heroes) hero.star = 5;
    open<UIPubController>();
    EXPECT_EQ(hand::read("Label_LB"), "Max");
    for (const char* button : {"Btn_StarOk", "Btn_StarAdvOK"}) {
        hand::tap(button);
        hand::wait(0.1);
        EXPECT_TRUE(hand::reads(getTips("hero_star_full"))) << button;
        EXPECT_FALSE(hand::shows("Img_Ask")) << button;
        hand::wait(5);
    }
    SceneM::close<UIPubController>();

    player.heroes.erase(kFox);
    player.souls[kFox] = 12;
    open<UIPubController>();
    EXPECT_EQ(hand::read("Label_LB"), "12/10");
    EXPECT_FALSE(hand::shows("Btn_SoulOk")) << "nobody has to go to the altar for a hero whom he can recruit";
    hand::tap(Vec2{360, 240});
    EXPECT_TRUE(hand::reads(getTips("请到英雄列表招募")));
}
