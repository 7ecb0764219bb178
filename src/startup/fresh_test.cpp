#include "activity/ActivityMainController.h"
#include "base/Log.h"
#include "engine/Digits.h"
#include "engine/Label.h"
#include "engine/PageView.h"
#include "engine/RichText.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"
#include "formation/RuneRequests.h"
#include "localworld/Daily.h"
#include "localworld/Heroes.h"
#include "localworld/Mail.h"
#include "localworld/Rewards.h"
#include "localworld/Tasks.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "recharge/UIFristRechargeController.h"
#include "signin/UISignController.h"
#include "social/UIEmailController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "worldboss/UIBossShopController.h"

#include <gtest/gtest.h>

#include <regex>

namespace {

constexpr int kTopUp = 53;             // what a task counts
constexpr int kYoung = 25, kOld = 45;  // between these levels much opens

/// A place where a player may stand while the world changes.
struct Place {
    std::function<void()> open;
    int request;                          // which tells the screen what it shows
    std::vector<std::string> steps = {};  // taps that lead on from there
    std::vector<std::string> deed = {};   // taps that change something. The answer to the last one gets lost
    std::vector<std::pair<const char*, int>> usedUp = {};  // what the server counts until midnight
    std::optional<int> newGoodsAt = {};                    // the hour
};

std::function<void()> menu(const char* id) {
    return [id] { MenuM::clickMenu(id); };
}
void firstChapter() {
    MenuM::clickMenu(MenuM::eMenu_Battle, {{"nType", 1}});
}
template <class Screen>
void open() {
    SceneM::open<Screen>();
}

// clang-format off
const Place kPlaces[] = {
    {menu(MenuM::eMenu_Bag), msgid_P_OPENBAG_REQ},
    {menu(MenuM::eMenu_Role), msgid_P_OPROLETAB_REQ, {"UIRole/Hero7"}, {"Btn_AddStar"}},
    {menu(MenuM::eMenu_Role), msgid_P_OPROLETAB_REQ, {"UIRole/Hero7"}, {"Btn_Advance"}},
    {menu(MenuM::eMenu_Role), msgid_P_OPROLETAB_REQ, {"UIRole/Hero7", "Btn_Skill"}, {"Btn_SkillUp"}},
    {RuneM::reqTree, msgid_P_OPRUNESEL_REQ, {"holyBtn"}, {"runeBtnReset", "confirmBtn"}},
    {menu(MenuM::eMenu_Task), msgid_P_OPTASK_REQ, {"PagingBtn1"}, {"GoToBtn"}},
    {menu(MenuM::eMenu_Soc), msgid_P_OPEN_SOC_TAB_REQ},
    {menu(MenuM::eMenu_Smi), msgid_P_OPEN_SMITHY_REQ, {"SmBagSlot2"}, {"BtnIntensify"}},
    {menu(MenuM::eMenu_Smi), msgid_P_OPEN_SMITHY_REQ, {"InlayBtn", "SmBagSlot2"},
     {"SmInlResBack1", "ScrollView_Gem/GemCell#1", "ConfirmBtn"}},
    {menu(MenuM::eMenu_Smi), msgid_P_OPEN_SMITHY_REQ, {"FuseBtn", "SmFuseTypeBtn#1", "SV_ItemBar1/GemCell#1"},
     {"FuseConfirmBtn"}},
    {menu(MenuM::eMenu_YGod), msgid_P_OPYGOD_REQ, {}, {"Button_Match", "Mode1/Button_Challenge"}},
    {menu(MenuM::eMenu_Arena), msgid_P_OPENRACE_REQ, {}, {}, {{"ArenaFights", 5}}},
    {menu(MenuM::eMenu_Arena), msgid_P_OPENRACE_REQ, {"Btn_Worship"}, {"Panel_Item_3/Button_Worship"}},
    {menu(MenuM::eMenu_Tower), msgid_P_OPTOWER_REQ, {"floor3/Press"}},
    {menu(MenuM::eMenu_Tower), msgid_P_OPTOWER_REQ, {}, {"Button_ResetFloor", "SystemDlg/OkBtn"}, {{"TowerResets", 1}}},
    {menu(MenuM::eMenu_DHero), msgid_P_OPPACKAGE_REQ, {}, {"Btn_One1"}, {{"FreeCoinDraws", 5}}},
    {menu(MenuM::eMenu_Pub), msgid_P_OPPUBTAB_REQ, {}, {}, {{"SoulGatherings", 2}}},
    {firstChapter, msgid_P_OPINSTAB_REQ},
    {firstChapter, msgid_P_OPINSTAB_REQ, {"Chapter1/PreShowCell1/ShBtn"}, {"FunctionBtn1"}, {{"Fights1", 10}}},
    {menu(MenuM::eMenu_Shop), msgid_P_OPSHOP_REQ, {}, {"MysteriousScrollView/Ware#1", "Btn_OK"}, {}, 12},
    {menu(MenuM::eMenu_Shop), msgid_P_OPSTORE_REQ, {"ShopMysteriousBar/shopSwitchBtn", "Button_material"},
     {"ScrollView_prop/Ware#2", "Btn_OK"}, {{"Bought20002", 10}}},
    {menu(MenuM::eMenu_ArenaShop), msgid_P_OPRACESHOP_REQ, {}, {"ScrollView_shop/Ware#1", "Button_buy"}, {}, 21},
    {open<UISignController>, msgid_P_OP_SIGNIN_REQ, {}, {"Day1"}},
    {open<UIEmailController>, msgid_P_OPMAILTAB_REQ},
    {open<ActivityMainController>, msgid_P_OPACTIVITYPAGE_REQ},
    {open<ActivityMainController>, msgid_P_OPACTIVITYPAGE_REQ, {"FlagLevelUp"}, {"Panel_Item#1/Image_itemBg"}},
    {open<UIBossShopController>, msgid_P_OPBSSP_REQ, {}, {"Ware#1", "Button_OK"}, {}, 21},
    {menu(MenuM::eMenu_Boss), msgid_P_OPBSMAP_REQ},
    {menu(MenuM::eMenu_Gcharge), msgid_P_OPVIP_REQ},
    {menu(MenuM::eMenu_Gcharge), msgid_P_OPVIPBAG_REQ, {"vip_privilege_btn"}, {"pri_getBtn"}},
    {open<UIFristRechargeController>, msgid_P_OPFIRSTRECHARGETASK_REQ, {}, {"Button_click", "Button_get"}},
    {menu(MenuM::eMenu_Ccharge), msgid_D_OPGOLDCOIN_REQ, {}, {}, {{"CoinPurchases", 1}}},
};
// clang-format on

/// Turns the clock to the next time at which the day has that hour, and usually on by the minute in which all players
/// ask.
void turnTo(int hour, double on = 60) {
    const timing::Date now = timing::date();
    const int seconds = ((hour - now.hour) * 60 - now.minute) * 60 - now.second;
    timing::turn((seconds > 0 ? seconds : seconds + 24 * 3600) + on);
}

/// Lets everything come to rest, in large frames. Screens fill themselves over several.
void settle(int times = 10) {
    for (int i = 0; i < times; ++i) EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back";
}

std::string textOf(const Node& node) {
    if (auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (auto* digits = dynamic_cast<const Digits*>(&node)) return digits->text();
    if (auto* rich = dynamic_cast<const RichText*>(&node)) return rich->plainText();
    return {};
}

/// Collects the texts and pictures that a player sees in a node. What differs each time is left out: running clocks,
/// eyes that blink, the rivals whom the arena draws by lot, and windows that tell once what he has won.
void look(const Node& node, std::vector<std::string>& seen) {
    static const std::regex kClock("[0-9]+:[0-9:]+"), kEachTime("ClosedEyes|Panel_ChaItem_.*|Panel_Award");
    if (!node.visible() || node.opacity() == 0 || std::regex_match(node.name(), kEachTime)) return;
    const auto* sprite = dynamic_cast<const Sprite*>(&node);
    const std::string what = sprite ? sprite->pictureName() : std::regex_replace(textOf(node), kClock, "(clock)");
    if (!what.empty()) seen.push_back(node.name() + ": " + what);
    if (const auto* pages = dynamic_cast<const PageView*>(&node)) return look(*pages->page(pages->current()), seen);
    for (const std::unique_ptr<Node>& child : node.children()) look(*child, seen);
}

std::vector<std::string> look(const std::string& screen) {
    std::vector<std::string> seen;
    if (const Node* layer = SceneM::getCCSUI(screen)) look(*layer, seen);
    std::ranges::sort(seen);
    return seen;
}

/// Calls the function for every list and page that the player can move.
void eachView(Node& node, const std::function<void(ScrollView&)>& function) {
    if (!node.visible()) return;
    auto* view = dynamic_cast<ScrollView*>(&node);
    if (view && (view->largestOffset().x > 0 || view->largestOffset().y > 0)) function(*view);
    for (const std::unique_ptr<Node>& child : node.children()) eachView(*child, function);
}

/// Says how far each of them is moved.
std::string places(Node& screen) {
    std::string all;
    eachView(screen, [&all](ScrollView& view) {
        all += fmt::format("{} {:.0f} {:.0f}\n", view.name(), view.offset().x, view.offset().y);
    });
    return all;
}

/// Says what the player still sees, and what he ought to see.
std::string difference(const std::vector<std::string>& shown, const std::vector<std::string>& real) {
    std::vector<std::string> stale, missing;
    std::ranges::set_difference(shown, real, std::back_inserter(stale));
    std::ranges::set_difference(real, shown, std::back_inserter(missing));
    if (stale.empty() && missing.empty()) return {};
    return fmt::format("\nstill seen:\n  {}\nmissing:\n  {}\n", fmt::join(stale, "\n  "), fmt::join(missing, "\n  "));
}

/// Lets the team have another level, and the client hear of it.
void reach(localworld::Player& player, int level) {
    player.set("Level", level);
    localworld::tellTotals(player);
    NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    settle(2);
}

/// Goes to a place, and gives the name of the screen there.
std::string goTo(const Place& place) {
    SceneM::returnMainCCSUI();
    settle(2);
    while (hand::tap("PrizesOk")) settle(2);  // in the city he hears what a draw has brought whose answer got lost
    place.open();
    settle();
    for (const std::string& step : place.steps) {
        EXPECT_TRUE(hand::tap(step)) << step;
        settle();
    }
    return SceneM::isOpen("UIBoss") ? "UIBoss" : SceneM::getCurrCCSUIName();  // news run over the lobby
}

}  // namespace

/// Whatever happens while a screen is open, it shows afterwards what it shows to somebody who has just opened it.
TEST(Fresh, AnOpenScreenStaysTrue) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(kOld, {{"TowerFloor", 3}, {"VipLevel", 4}});
    localworld::did(player, kTopUp);
    std::map<int, int> asked;
    bool waited = false;
    play.servers.first.watch = [&](int request, const Value&) {
        ++asked[request];
        waited = waited || SceneM::globalNode().get("UIModalLayer").visible();
    };
    for (const Place& place : kPlaces) {
        SCOPED_TRACE(fmt::format("{} {}", messageName(place.request), fmt::join(place.steps, " ")));
        std::string screen;
        const auto staysTrue = [&](const char* what, const std::function<void()>& happen) {
            SCOPED_TRACE(what);
            screen = goTo(place);
            asked.clear();
            waited = false;
            happen();
            settle();
            const std::vector<std::string> shown = look(screen);
            EXPECT_FALSE(shown.empty());
            EXPECT_GT(asked[place.request], 0);
            goTo(place);
            EXPECT_EQ(difference(shown, look(screen)), "");
        };
        const auto staysTrueQuietly = [&](const char* what, const std::function<void()>& happen) {
            staysTrue(what, [&] {
                happen();
                settle();
                EXPECT_EQ(asked[place.request], 1);
                EXPECT_FALSE(waited) << "the player had to wait";
            });
        };
        for (const auto& [count, all] : place.usedUp) localworld::Daily{count}.add(player, all);
        staysTrueQuietly("a new day", [&] {
            const std::vector<std::string> before = look(screen);
            turnTo(0);
            settle();
            EXPECT_TRUE(place.usedUp.empty() || look(screen) != before);
            localworld::Daily{"TasksAsked"}.add(player, 2);  // the second look at the tasks would finish one
        });
        reach(player, kYoung);
        staysTrueQuietly("a new level", [&] { reach(player, kOld); });
        if (place.newGoodsAt) staysTrueQuietly("new goods", [&] { turnTo(*place.newGoodsAt); });
        Node& opened = *SceneM::getCCSUI(goTo(place));
        eachView(opened, [](ScrollView& view) {
            auto* pages = dynamic_cast<PageView*>(&view);
            pages ? pages->turnTo(1, 0) : view.setOffset(view.largestOffset() * 0.5f);
        });
        settle(2);
        const std::string before = places(opened);
        NetController::askAgain();
        settle();
        EXPECT_EQ(places(opened), before) << "the player has lost his place";
        staysTrue("a lost answer", [&] {
            for (std::size_t i = 0; i + 1 < place.deed.size(); ++i) {
                EXPECT_TRUE(hand::tap(place.deed[i])) << place.deed[i];
                settle(2);
            }
            EXPECT_TRUE(play.loseAnswerTo([&] { EXPECT_TRUE(place.deed.empty() || hand::tap(place.deed.back())); }));
        });
    }
}

/// The server has done what was asked, but the player hasn't heard of it, so he taps once more.
TEST(Fresh, NobodyPaysTwiceBecauseAnAnswerGotLost) {
    const auto hero = [] { MenuM::clickMenu(MenuM::eMenu_Role, {{"nSelectHeroID", 7}}); };
    const Place kDeeds[] = {
        {RuneM::reqTree, msgid_P_OPRUNELEVELUP_REQ, {"runeUpLvBtn"}, {"confirmBtn"}},
        {hero, msgid_P_USEEXP_REQ, {"Btn_AddLevel", "Potion3/Btn_Add"}, {"Btn_UpConfirm"}},
        {hero, msgid_P_CHIP_COMP_REQ, {"EquipSlot1"}, {"uiEquipInfoPanel/Btn_Go"}},
    };
    Playground play({}, "EN");
    play.enterAs([](localworld::Player& player) {
        localworld::makeVeteran(player, kOld);
        player.runes[8101] = 10;
        player.heroes.at(7).level = 10;
        player.heroes.at(7).gear.clear();
        player.bag = {{20003, 9}, {54107, 60}};  // potions, and fragments of a weapon
    });
    for (const Place& place : kDeeds) {
        SCOPED_TRACE(messageName(place.request));
        int asked = 0;
        play.servers.first.watch = [&](int request, const Value&) { asked += request == place.request; };
        goTo(place);
        EXPECT_TRUE(play.loseAnswerTo(place.deed[0]));
        if (hand::see(place.deed[0])) hand::tap(place.deed[0]);
        settle();
        EXPECT_EQ(asked, 1);
    }
}

/// The answer finds the screen open anew, which doesn't know yet what it shows, or shows something else.
TEST(Fresh, WhoIsBackBeforeALateAnswerFindsAllInOrder) {
    const auto hero = [](int id) { return [id] { MenuM::clickMenu(MenuM::eMenu_Role, {{"nSelectHeroID", id}}); }; };
    const std::pair<Place, std::function<void()>> kDeeds[] = {
        {{hero(7), msgid_P_ASESTAR_REQ, {}, {"Btn_AddStar"}}, hero(8)},
        {{hero(7), msgid_P_DRESS_REQ, {"EquipSlot2"}, {"uiEquipInfoPanel/Btn_Go"}}, hero(7)},
        {{open<UIEmailController>, msgid_P_GETMAILFILE_REQ, {"Panel_Item#1"}, {"Button_Get"}}, open<UIEmailController>},
    };
    Playground play({}, "EN");
    play.enterAs([](localworld::Player& player) {
        localworld::makeVeteran(player, kOld);
        player.souls[7] = 500;
        localworld::Hero& one = player.heroes.at(7);
        player.bag[gearFor(one, 2)] = 1;
        one.gear.erase(2);
        localworld::sendMail(player,
                             {.title = "", .content = "", .from = "", .rewards = {{localworld::Kind::Coin, 1}}});
    });
    for (const auto& [place, back] : kDeeds) {
        SCOPED_TRACE(messageName(place.request));
        goTo(place);
        const int errors = logs::errorCount();
        play.servers.first.faults.delay = 18;
        EXPECT_TRUE(hand::tap(place.deed[0]));
        play.servers.first.faults.delay = 0.1;  // but the server answers in order
        EXPECT_TRUE(Playground::giveUpWaiting());
        back();
        for (int taps = 0; taps < 10; ++taps) {
            hand::tap(Vec2{480, 60});
            hand::wait(1.5);
        }
        play.servers.first.faults.delay = 0;
        EXPECT_EQ(logs::errorCount(), errors);
    }
}

/// The window in which he paid may be gone when the connection is back, and what lies under it has a price, too.
TEST(Fresh, WhoTapsOnWhileAnAnswerGetsLostPaysForNothingElse) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(kOld, {{"VipLevel", 4}, {"FreeCoinDraws", 5}});
    const auto owned = [&player] {
        std::string purses;
        for (const char* purse : {"Coin", "Gold", "BoneP", "BossCoin"}) purses += player[purse].json() + ' ';
        return purses;
    };
    MenuM::clickMenu(MenuM::eMenu_Boss);  // there he hears what he can spend in the boss's shop
    settle();
    for (const Place& place : kPlaces) {
        if (place.deed.empty()) continue;
        SCOPED_TRACE(place.deed.back());
        goTo(place);
        for (std::size_t tap = 0; tap + 1 < place.deed.size(); ++tap) {
            ASSERT_TRUE(hand::tap(place.deed[tap]));
            settle();
        }
        ASSERT_TRUE(hand::see(place.deed.back()));
        const Vec2 finger = hand::see(place.deed.back())->worldPosition();
        play.servers.first.faults.drop = true;
        hand::tap(finger);
        hand::wait(0.7);
        play.servers.first.faults.drop = false;
        play.servers.first.cutAll();
        const std::string before = owned();
        for (int looks = 0; looks < 3; looks += NetController::isConnect() && !NetController::isWaitReconnect()) {
            hand::wait(0.4);
            hand::tap(finger);
        }
        EXPECT_EQ(owned(), before);
        settle();
    }
}

TEST(Fresh, NothingIsPaidOnASlowConnectionBeforeThePlayerHearsWhatGotLost) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(kOld);
    MenuM::clickMenu(MenuM::eMenu_DHero);
    settle();
    const Vec2 finger = hand::see("Btn_Set2")->worldPosition();
    play.servers.first.faults.delay = 2;
    play.servers.first.faults.drop = true;
    hand::tap(finger);
    hand::wait(0.7);
    play.servers.first.faults.drop = false;
    play.servers.first.cutAll();
    const Value diamonds = player["Gold"];
    for (int taps = 0; taps < 20; ++taps) {
        hand::wait(0.4);
        hand::tap(finger);
    }
    EXPECT_EQ(player["Gold"], diamonds);
    EXPECT_TRUE(hand::see("PrizesOk"));
}

TEST(Fresh, ABreakInWhichNoAnswerGotLostCostsThePlayerNoTap) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(kOld);
    goTo({menu(MenuM::eMenu_Smi), msgid_P_OPEN_SMITHY_REQ, {"SmBagSlot2"}});
    const Vec2 place = hand::see("BtnIntensify")->worldPosition();
    const Value coins = player["Coin"];
    play.servers.first.cutAll();
    play.servers.first.faults.delay = 0.5;
    ASSERT_TRUE(hand::waitFor([] { return !NetController::isConnect(); }));
    hand::tap(place);
    ASSERT_TRUE(hand::waitFor([] { return NetController::isConnect() && !NetController::isWaitReconnect(); }));
    hand::tap(place);
    EXPECT_TRUE(hand::waitFor([&] { return player["Coin"] != coins; }, 1));
}

/// He also taps in the moments after midnight in which the screens haven't asked anew yet.
TEST(Fresh, APlayerWhoDoesNotReadPaysOnlyWhatHeReadsWhileTheWorldChanges) {
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(kOld, {{"VipLevel", 4}});
    for (const Place& place : kPlaces) {
        if (!place.steps.empty()) continue;
        SCOPED_TRACE(messageName(place.request));
        const std::string screen = goTo(place);
        MenuM::setOpener("Place", [&place](const Value&) {
            place.open();
            return true;
        });
        BlindPlayer blind(player);
        blind.visits({"Place", screen, {}});
        EXPECT_EQ(blind.play(8), "");
        turnTo(0, 1);
        EXPECT_EQ(blind.play(4), "") << "just after midnight";
        timing::turn(60);
        EXPECT_EQ(blind.play(4), "") << "after midnight";
        reach(player, player["Level"].integer() == kOld ? kYoung : kOld);
        EXPECT_EQ(blind.play(4), "") << "after a new level";
        play.servers.first.faults.cut = true;
        EXPECT_EQ(blind.play(6), "") << "after a lost answer";
    }
}
