#include "base/Clock.h"
#include "catalogue/HeroM.h"
#include "dialogs/UISystemTips.h"
#include "engine/ScrollView.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "localworld/Daily.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "shop/DMArenaShop.h"
#include "shop/ShopM.h"
#include "shop/ShopPopBar.h"
#include "shop/UIArenaShop.h"
#include "shop/UIShopController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "uikit/MarkM.h"
#include "uikit/UIPopupWinController.h"
#include "uikit/UIRefreshControl.h"

#include <gtest/gtest.h>

namespace {

constexpr int kLevel = 45;
constexpr int kPotion = 20002;  // ten a day for 800 coins each, on the second place of the materials

class Shop : public ::testing::Test {
protected:
    void enter(Playground::Entries entries = {}) {
        player = &play.enterAsVeteran(kLevel, entries);
        play.servers.first.watch = [this](int requestId, const Value& request) { asked[requestId].push(request); };
    }
    static void open(UIShopController::ShopType pane = UIShopController::MysteriousShop) {
        SceneM::open<UIShopController>(pane);
        settle();
    }
    static void settle() { EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back"; }
    static void tap(std::string_view name) {
        EXPECT_TRUE(hand::tap(name)) << name;
        settle();
    }
    int coins() const { return (*player)["Coin"].integer(); }

    Playground play;
    localworld::Player* player = nullptr;
    std::map<int, Value> asked;  // the requests of each kind
};

int boughtToday(const localworld::Player& player, int goods) {
    return localworld::Daily{fmt::format("Bought{}", goods)}.count(player);
}

/// Says where the shop and the server disagree, or nothing.
std::string fault(const localworld::Player& player) {
    for (const ShopM::ShopGrid& grid : ShopM::getShopMysterData())
        if (const int real = player["Shop"]["Goods"][grid.place - 1]["Num"].integer(); real != grid.Num)
            return fmt::format("place {} has {}, and {} are shown", grid.place, real, grid.Num);
    for (const ShopM::StoreType type : {ShopM::Weapons, ShopM::Armour, ShopM::Gems, ShopM::Materials})
        for (const ShopM::StoreGoods& goods : ShopM::screeningWithType(type))
            if (const int real = boughtToday(player, goods.GoodID); real != goods.BuyNum)
                return fmt::format("{} of {} were bought, and the shop knows of {}", real, goods.GoodID, goods.BuyNum);
    return {};
}

std::string arenaFault(const localworld::Player& player) {
    if (const int real = player["Feats"].integer(); real != DMArenaShop::getLastFeat())
        return fmt::format("honour is {}, and {} is shown", real, DMArenaShop::getLastFeat());
    for (const Value& grid : player["ArenaShop"]["Goods"].items())
        for (const DMArenaShop::ArenaShopGoods& goods : DMArenaShop::getDataList())
            if (goods.GridID == grid["GridID"].integer() && goods.IsBuyOut != grid["IsBuyOut"].truth())
                return fmt::format("grid {} is sold on one side only", goods.GridID);
    return {};
}

}  // namespace

TEST_F(Shop, APlayerWhoDoesNotReadNeverSeesOtherNumbersThanTheServers) {
    enter({{"Feats", 9000}, {"Gold", 2000}, {"Coin", 300000}});
    BlindPlayer shopper(*player), fighter(*player);
    shopper.visits({MenuM::eMenu_Shop,
                    UIShopController::kScreen.name,
                    [this] { return fault(*player); },
                    {"Ware", "Btn_OK", "MaxBtn", "Button_Refesh", "Button_ok", "shopSwitchBtn"}});
    fighter.visits({MenuM::eMenu_ArenaShop,
                    UIArenaShop::kScreen.name,
                    [this] { return arenaFault(*player); },
                    {"Ware", "Button_buy", "Button_refresh", "Button_ok"}});
    const auto hasAsked = [this](int request) { return !asked[request].empty(); };
    EXPECT_EQ(shopper.playUntil(hasAsked, {msgid_P_BITEM_REQ, msgid_P_RITEM_REQ, msgid_P_STORE_BUY_REQ}, 150), "");
    SceneM::close<UIShopController>();
    EXPECT_EQ(fighter.playUntil(hasAsked, {msgid_P_OPRACESHOPBUY_REQ, msgid_P_OPRACESHOPREFRESH_REQ}, 150), "");
}

TEST(ShopPrices, CountWholeTenthsAndAreRoundedDownOverTheSum) {
    struct Case {
        double full;
        int percent, count;
        double sum;
    };
    for (const Case& now :
         {Case{405, 100, 1, 405}, Case{405, 85, 1, 324}, Case{405, 85, 3, 972}, Case{333, 90, 1, 299},
          Case{15, 70, 1, 10}, Case{15, 70, 2, 21}, Case{400, 125, 1, 480}, Case{2000000000, 100, 2, 4000000000}})
        EXPECT_EQ((ShopPrice{.full = now.full, .percent = now.percent}.of(now.count)), now.sum) << now.full;
}

TEST_F(Shop, ThePlayerChoosesHowManyAndPaysForThatMany) {
    enter();
    open(UIShopController::PropsShop);
    tap("Button_material");
    tap("ScrollView_prop/Ware#2");
    tap("AddBtn");
    tap("AddBtn");
    EXPECT_EQ(hand::read("NumValue"), "3/10");
    EXPECT_EQ(hand::read("AllValueLabel"), "2400");
    const int before = coins(), potions = localworld::countOf(player->bag, kPotion);
    tap("Btn_OK");
    EXPECT_EQ(coins(), before - 2400);
    EXPECT_EQ(localworld::countOf(player->bag, kPotion), potions + 3);
    EXPECT_FALSE(SceneM::isOpen<ShopPopBar>());
    EXPECT_EQ(hand::read("ScrollView_prop/Ware#2/Label_ItenNum"), "7/10");

    tap("ScrollView_prop/Ware#2");
    tap("MaxBtn");
    EXPECT_EQ(hand::read("NumValue"), "7/7");
    EXPECT_FALSE(hand::see("AddBtn")->enabled());
    tap("Btn_OK");
    EXPECT_TRUE(hand::shows("ScrollView_prop/Ware#2/soldOutSign"));
    EXPECT_FALSE(hand::see("ScrollView_prop/Ware#2")->touchable());
}

TEST_F(Shop, WhoChoosesKeepsHisPlaceAndNumberWhileTheGoodsStayTheSame) {
    enter();
    MenuM::clickMenu(MenuM::eMenu_Shop);
    settle();
    tap("ShopMysteriousBar/shopSwitchBtn");
    tap("Button_material");
    const auto& shelf = dynamic_cast<const ScrollView&>(*hand::see("ScrollView_prop"));
    hand::drag({400, 200}, {400, 300}, 0.5);
    EXPECT_TRUE(hand::waitFor([&] { return !shelf.scrolling(); }));
    const float place = shelf.offset().y;
    EXPECT_GT(place, 0);
    tap("ScrollView_prop/Ware#7");
    tap("AddBtn");
    const std::string number = hand::read("NumValue");
    NetController::askAgain();
    settle();
    EXPECT_EQ(shelf.offset().y, place);
    EXPECT_EQ(hand::read("NumValue"), number);
    ASSERT_TRUE(play.loseAnswerTo("Btn_OK"));
    EXPECT_FALSE(hand::see("Btn_OK")) << "the goods are his, so nobody sells him more of them by mistake";
}

TEST_F(Shop, WhoIsShortOfMoneyKeepsTheWindowAndIsOfferedMore) {
    enter({{"Coin", 900}});
    open(UIShopController::PropsShop);
    tap("Button_material");
    tap("ScrollView_prop/Ware#2");
    tap("MaxBtn");
    tap("Btn_OK");
    EXPECT_TRUE(SceneM::isOpen<UIPopupWinController>());
    SceneM::close<UIPopupWinController>();
    EXPECT_EQ(hand::read("NumValue"), "10/10");
    tap("ReduceBtn");
    for (int i = 0; i < 8; ++i) tap("ReduceBtn");
    tap("Btn_OK");
    EXPECT_FALSE(SceneM::isOpen<ShopPopBar>());
    EXPECT_EQ(PlayerM::getCoin(), 100);
}

TEST_F(Shop, TheServerSellsNothingThatAPlayerCannotHave) {
    struct Case {
        int id, count, refusal;
    };
    enter({{"Level", 13}});
    for (const Case& now : {Case{kPotion, 11, errcode::shop_buy_limit}, Case{kPotion, -3, errcode::goods_not_exist},
                            Case{kPotion, 0, errcode::goods_not_exist}, Case{12345, 1, errcode::goods_not_exist},
                            Case{2101, 1, errcode::team_level_not_enough}}) {
        const int before = coins();
        ShopM::buyGoods(now.id, now.count);
        settle();
        EXPECT_TRUE(hand::reads(getTips(now.refusal))) << now.id << " x " << now.count;
        EXPECT_EQ(coins(), before);
        hand::wait(5);  // until the tip has gone
    }
}

TEST_F(Shop, ASecondPurchaseWaitsForTheFirstWhichCountsAlsoWhenItsWindowHasClosed) {
    enter();
    open(UIShopController::PropsShop);
    const int before = coins();
    ShopM::buyGoods(kPotion, 2);
    ShopM::buyGoods(kPotion, 3);
    ShopM::refresh();
    SceneM::close<UIShopController>();
    settle();
    EXPECT_EQ(asked[msgid_P_STORE_BUY_REQ].size(), 1u);
    EXPECT_EQ(asked[msgid_P_RITEM_REQ].size(), 0u);
    EXPECT_EQ(PlayerM::getCoin(), before - 1600);
    EXPECT_EQ(fault(*player), "");
    ShopM::buyGoods(kPotion, 1);
    settle();
    EXPECT_EQ(fault(*player), "");
    EXPECT_EQ(boughtToday(*player, kPotion), 3);
}

TEST_F(Shop, WhoTapsOnWhereHeHasBoughtSomethingBuysNothingElse) {
    enter({{"Coin", 1e6}, {"Gold", 1e5}, {"Feats", 1e5}, {"BossCoin", 1e5}});
    const struct {
        const char *shop, *ware, *ok;
        int request;
    } cases[] = {{MenuM::eMenu_Shop, "MysteriousScrollView/Ware#1", "Btn_OK", msgid_P_BITEM_REQ},
                 {MenuM::eMenu_ArenaShop, "ScrollView_shop/Ware#1", "Button_buy", msgid_P_OPRACESHOPBUY_REQ},
                 {MenuM::eMenu_Boss, "UIBossShop/Ware#1", "Button_OK", msgid_P_OPBSSPBUY_REQ}};
    for (const auto& [shop, ware, ok, request] : cases) {
        SCOPED_TRACE(ware);
        MenuM::clickMenu(shop);
        settle();
        if (hand::see("Merchant")) tap("Merchant");
        tap(ware);
        const Vec2 finger = hand::see(ok)->worldPosition();
        play.servers.first.faults.delay = 1.2;
        for (int taps = 0; taps < 6; ++taps) {
            hand::tap(finger);
            hand::wait(0.4);
        }
        play.servers.first.faults.delay = 0;
        EXPECT_EQ(asked[request].size(), 1u);
        EXPECT_FALSE(hand::shows(ok));
    }
}

TEST_F(Shop, ARefusedVisitKeepsTheLastGoods) {
    enter();
    play.world.answers[msgid_P_OPSHOP_REQ] = {{"ErrCode", errcode::server_busy}};
    open();
    EXPECT_FALSE(hand::see("Button_Refesh")->enabled());
    EXPECT_TRUE(ShopM::getShopMysterData().empty());
    SceneM::close<UIShopController>();
    play.world.answers.clear();
    open();
    EXPECT_TRUE(hand::see("Button_Refesh")->enabled());
    SceneM::close<UIShopController>();
    play.world.answers[msgid_P_OPSHOP_REQ] = {{"ErrCode", errcode::server_busy}};
    open();
    EXPECT_TRUE(hand::see("Button_Refesh")->enabled());
    EXPECT_TRUE(hand::shows("MysteriousScrollView/Ware#1/lebGoodsName"));
    EXPECT_EQ(fault(*player), "");
}

TEST_F(Shop, NobodyRefreshesTheArenasShopBeforeItHasToldThePrice) {
    enter({{"Feats", 300}});
    play.world.answers[msgid_P_OPRACESHOP_REQ] = {{"ErrCode", errcode::server_busy}};
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    EXPECT_FALSE(hand::see("Button_refresh")->enabled());
    SceneM::close<UIArenaShop>();
    play.world.answers.clear();
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    EXPECT_TRUE(hand::see("Button_refresh")->enabled());
    EXPECT_EQ(hand::read("Label_merit"), "300");
    SceneM::close<UIArenaShop>();
    play.world.answers[msgid_P_OPRACESHOP_REQ] = {{"ErrCode", errcode::server_busy}};
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    EXPECT_TRUE(hand::shows("ScrollView_shop/Ware#1/lebGoodsName"));
}

TEST_F(Shop, StrangeAnswersLeaveTheShopStanding) {
    enter();
    play.world.answers[msgid_P_OPSHOP_REQ] = {{"ItemInfo", "none"}, {"RNum", -7}};
    play.world.answers[msgid_P_OPSTORE_REQ] = {
        {"PropItemInfo", Value::list({{{"GoodID", 20001}, {"Type", 99}, {"CoinNum", 5}},
                                      {{"GoodID", 987654}, {"Type", 0}, {"CoinNum", 3}, {"Price", -4}},
                                      {{"GoodID", 20002}, {"Type", 0}, {"CoinNum", -2}, {"Price", 1e300}},
                                      {{"GoodID", 20003}, {"Type", 0}, {"CoinNum", 2e9}}})},
        {"ItemInfo", Value::list({{{"GoodID", 20003}, {"BuyNum", -2e9}}})}};
    play.world.answers[msgid_P_OPRACESHOP_REQ] = {{"GridNum", -5}, {"GridInfo", Value::list({1, "two", {}})}};
    open(UIShopController::PropsShop);
    EXPECT_EQ(ShopM::screeningWithType(ShopM::Weapons).size(), 3u);
    EXPECT_EQ(ShopM::screeningWithType(ShopM::Weapons)[2].left(), Value::kMost);
    EXPECT_TRUE(hand::shows("ScrollView_prop/Ware#2/soldOutSign"));
    tap("ScrollView_prop/Ware#1");
    EXPECT_EQ(hand::read("AllValueLabel"), "0");
    SceneM::close<ShopPopBar>();
    SceneM::close<UIShopController>();
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    EXPECT_TRUE(DMArenaShop::getDataList().empty());
}

TEST_F(Shop, EmptyPlacesCloseUpButKeepTheirNumbers) {
    enter();
    const auto grid = [](int id, int num, int percent) {
        return Value{{"KindID", id}, {"Num", num}, {"Price", 2000}, {"PriceType", 1}, {"Percent", percent}};
    };
    play.world.answers[msgid_P_OPSHOP_REQ] = {
        {"NARHour", 18},
        {"ItemInfo", Value::list({grid(20001, 1, 100), grid(0, 0, 0), grid(20002, 7, 95), grid(20003, 0, 90)})}};
    open();
    const std::string second = "MysteriousScrollView/Ware#2";
    EXPECT_EQ(hand::read(second + "/Label_ItenNum"), "7");
    EXPECT_EQ(hand::read(second + "/Label_ItemPriceDsc"), " 1800");
    EXPECT_TRUE(hand::shows(second + "/Corner"));
    EXPECT_FALSE(hand::shows("MysteriousScrollView/Ware#1/Corner"));
    EXPECT_FALSE(hand::shows("MysteriousScrollView/Ware#3/Corner"));
    EXPECT_FALSE(hand::see("MysteriousScrollView/Ware#3")->touchable());
    tap(second);
    EXPECT_EQ(hand::read("AllValueLabel"), "1800");
    tap("Btn_OK");
    EXPECT_EQ(asked[msgid_P_BITEM_REQ][0]["GridIdx"].integer(), 3);
}

TEST_F(Shop, SoulsAreNamedAndDescribedAsSouls) {
    constexpr int kHero = 3;
    enter();
    play.world.answers[msgid_P_OPSHOP_REQ] = {
        {"ItemInfo", Value::list({{{"KindID", kHero}, {"Num", 2}, {"Price", 100}}})}};
    open();
    tap("MysteriousScrollView/Ware#1");
    EXPECT_EQ(hand::read("NameText"), HeroM::getHeroSoulDB(kHero).name);
    EXPECT_EQ(hand::read("BuyDec"), HeroM::getHeroSoulDB(kHero).description);
}

TEST_F(Shop, NewGoodsThatCameMeanwhileAreShownInsteadOfSold) {
    enter();
    open();
    tap("MysteriousScrollView/Ware#1");
    Value old = (*player)["Shop"];
    player->set("Shop", old.set("Came", 0));
    const int before = coins(), diamonds = (*player)["Gold"].integer();
    tap("Btn_OK");
    hand::wait(0.5);  // the new goods come without a waiting layer
    EXPECT_FALSE(SceneM::isOpen<ShopPopBar>());
    EXPECT_EQ(fault(*player), "");
    EXPECT_GT((*player)["Shop"]["Came"].number(), 0);

    player->set("Shop", old);  // nobody pays for what comes for free
    ShopM::refresh();
    hand::wait(0.5);
    EXPECT_EQ(fault(*player), "");
    EXPECT_EQ(coins(), before);
    EXPECT_EQ((*player)["Gold"].integer(), diamonds);
}

TEST_F(Shop, WhoComesBackToTheGameAfterANightFindsTheShopsAsTheyAreNow) {
    enter({{"Feats", 9000}});
    open(UIShopController::PropsShop);
    ShopM::buyGoods(kPotion, 10);
    settle();
    tap("Button_material");
    BlindPlayer::sleep(30 * 3600);
    EXPECT_EQ(hand::read("ScrollView_prop/Ware#2/Label_ItenNum"), "10/10");
    EXPECT_EQ(fault(*player), "");
    SceneM::close<UIShopController>();
    EXPECT_FALSE(ShopM::getShopTip()) << "he has seen the new goods";

    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    DMArenaShop::buy(1);
    settle();
    BlindPlayer::sleep(30 * 3600);
    EXPECT_FALSE(DMArenaShop::getDataList()[0].IsBuyOut);
    EXPECT_EQ(arenaFault(*player), "");
}

TEST_F(Shop, NobodyIsAskedToPayForOtherGoodsThanHeSees) {
    enter({{"Feats", 9000}});
    open();
    tap("Button_Refesh");
    EXPECT_TRUE(SceneM::isOpen<UIRefreshControl>());
    BlindPlayer::sleep(30 * 3600);
    EXPECT_FALSE(SceneM::isOpen<UIRefreshControl>());
    SceneM::close<UIShopController>();
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    tap("Button_refresh");
    EXPECT_TRUE(SceneM::isOpen<UIRefreshControl>());
    BlindPlayer::sleep(30 * 3600);
    EXPECT_FALSE(SceneM::isOpen<UIRefreshControl>());
}

TEST_F(Shop, EachRefreshOfADayCostsMoreAndIsSeenFromTheTop) {
    enter({{"Gold", 5000}});
    open();
    const auto& shelf = dynamic_cast<const ScrollView&>(*hand::see("MysteriousScrollView"));
    for (const int price : {50, 70, 90, 110, 150, 200, 200}) {
        EXPECT_EQ(hand::read("Label_RefeshPriceDsc"), std::to_string(price));
        const int before = PlayerM::getGold();
        hand::drag({400, 200}, {400, 300}, 0.5);
        tap("Button_Refesh");
        tap("Button_ok");
        EXPECT_EQ(PlayerM::getGold(), before - price);
        EXPECT_EQ(shelf.offset().y, 0);
    }
}

TEST_F(Shop, TheCityCallsWhenNewGoodsHaveComeSinceTheLastVisit) {
    enter();
    EXPECT_TRUE(ShopM::getShopTip()) << "he has never been there";
    struct Case {
        int visit, days, now;  // hours, and the days between them
        bool calls;
    };
    for (const Case& at : {Case{13, 0, 17, false}, Case{13, 0, 18, true}, Case{12, 0, 17, false}, Case{3, 0, 9, false},
                           Case{22, 1, 8, false}, Case{20, 1, 8, true}, Case{13, 1, 14, true}, Case{22, 3, 8, true},
                           Case{8, 0, 12, true}}) {
        const auto go = [](int hours) { timing::turn(hours * 3600.0); };
        go((at.visit - timing::date().hour + 24) % 24);
        ShopM::saveOpenTime();
        go(at.days * 24 + at.now - at.visit);
        EXPECT_EQ(ShopM::getShopTip(), at.calls) << at.visit << " h, " << at.days << " days, " << at.now << " h";
    }
}

TEST_F(Shop, TheCityLeadsToBothPanesAndMarksTheBuildingUntilThePlayerComes) {
    enter();
    const auto marked = [] { return MarkM::hasShowExclamation(*hand::see("Shop/Plate")); };
    for (int i = 0; i < 2; ++i) hand::drag({800, 300}, {200, 300});
    settle();
    EXPECT_TRUE(marked());
    const Node& building = *hand::see("Shop");
    hand::tap(building.worldCenter());
    settle();
    EXPECT_TRUE(hand::shows("Button_Refesh"));
    tap("MysteriousScrollView/Ware#1");
    tap("Btn_OK");
    EXPECT_TRUE(hand::shows("MysteriousScrollView/Ware#1/soldOutSign"));
    tap("ShopMysteriousBar/shopSwitchBtn");
    EXPECT_TRUE(hand::shows("Button_weapons"));
    tap("BackBtn");
    EXPECT_FALSE(marked());
    tap("Store");
    EXPECT_TRUE(hand::shows("Button_weapons"));
    EXPECT_FALSE(hand::shows("Button_Refesh"));
}

TEST_F(Shop, TheArenaSellsForHonour) {
    enter({{"Feats", 300}});
    const auto grid = [](int number, int id, int feats, int type) {
        return Value{{"GridID", number}, {"GoodID", id}, {"GoodNum", id ? 2 : 0}, {"Feats", feats}, {"MainType", type}};
    };
    const Value goods = Value::list({grid(11, 3, 260, 2), grid(12, 0, 0, 1), grid(13, 3101, 900, 1)});
    player->set("ArenaShop", {{"Came", timing::calendar()}, {"Goods", goods}});
    play.world.answers[msgid_P_OPRACESHOP_REQ] = {{"GridNum", 99}, {"LastFeats", 300}, {"GridInfo", goods}};
    MenuM::clickMenu(MenuM::eMenu_ArenaShop);
    settle();
    EXPECT_FALSE(hand::shows("ScrollView_shop/Ware#2/Goods"));

    tap("ScrollView_shop/Ware#3");
    EXPECT_TRUE(hand::shows("Attributes"));
    tap("Button_buy");
    EXPECT_TRUE(hand::reads(getTips("feats_not_enough")));
    EXPECT_FALSE(hand::shows("ScrollView_shop/Ware#3/soldOutSign"));

    const int souls = localworld::countOf(player->souls, 3);
    tap("ScrollView_shop/Ware#1");
    EXPECT_FALSE(hand::shows("Attributes"));
    tap("Button_buy");
    EXPECT_EQ(localworld::countOf(player->souls, 3), souls + 2);
    EXPECT_EQ(hand::read("Label_merit"), "40");
    EXPECT_TRUE(hand::shows("ScrollView_shop/Ware#1/soldOutSign"));

    std::string opened;
    MenuM::setOpener(MenuM::eMenu_Arena, [&opened](const Value&) {
        opened = "arena";
        return true;
    });
    tap("BackBtn");
    EXPECT_EQ(opened, "arena");
    EXPECT_FALSE(SceneM::isOpen<UIArenaShop>());
}
