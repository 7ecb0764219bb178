#include "localworld/Arena.h"
#include "localworld/Daily.h"
#include "localworld/Rewards.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"
#include "worldboss/UIBossShopController.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* kMoney[] = {"Coin", "Gold", "Feats", "BossCoin"};

using Taps = std::vector<const char*>;

/// What the server counts until midnight.
using UsedUp = std::vector<std::pair<const char*, int>>;

std::function<void()> menu(const char* id) {
    return [id] { MenuM::clickMenu(id); };
}

template <class Screen>
void open() {
    SceneM::open<Screen>();
}

void use(localworld::Player& player, const UsedUp& counts) {
    player.set("Daily", Value());
    for (const auto& [name, times] : counts) localworld::Daily{name}.add(player, times);
}

void settle() {
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back";
}

void tapAll(const Taps& taps) {
    for (const char* name : taps) {
        hand::tap(name);
        settle();
    }
}

std::string moneyOf(const localworld::Player& player) {
    std::string all;
    for (const char* kind : kMoney) all += fmt::format("{} {} ", player[kind].text(), kind);
    return all;
}

/// Turns the clock to so many seconds from the next time at which the day has that hour.
void turnTo(int hour, double from) {
    const timing::Date now = timing::date();
    const int seconds = ((hour - now.hour) * 60 - now.minute) * 60 - now.second;
    timing::turn((seconds > 0 ? seconds : seconds + 24 * 3600) + from);
}

}  // namespace

TEST(Sales, TheEndOfAWaitIsOnlySoldToWhoWaitsForSomething) {
    const struct {
        const char *menu, *rest;  // the entry that tells how long it lasts
        UsedUp usedUp;
        int vip;
        const char *button, *answer;
        int request;
    } cases[] = {
        // clang-format off
        {MenuM::eMenu_Pub, "SoulGatheringAt", {{"SoulGatherings", 2}}, 0,
         "Btn_StarOk", "No soul gatherings left today", msgid_P_CLRPCD_REQ},
        {MenuM::eMenu_Arena, localworld::kArenaRest, {{"ArenaFights", 5}}, 0,
         "Button_des", "No fights left today, and none to buy", msgid_P_CLR_RACE_CD_REQ},
        {MenuM::eMenu_Arena, localworld::kArenaRest, {{"ArenaFights", 5}}, 5,
         "Button_des", "Spend ", msgid_P_CLR_RACE_CD_REQ},
        {MenuM::eMenu_YGod, "SoulTree", {{"TreeDeals", 5}}, 5,
         "Button_Sub", "No refreshes left", msgid_P_YGODBCHALCLRCD_REQ},
        // clang-format on
    };
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(45, {{"Gold", 3}});
    for (const auto& one : cases) {
        SCOPED_TRACE(fmt::format("{} at VIP {}", one.menu, one.vip));
        use(player, one.usedUp);
        player.set("VipLevel", one.vip);
        player.set("Gold", one.vip > 0 ? 1000 : 3);
        localworld::tellTotals(player);
        const double until = timing::calendar() + 200;
        player.set(one.rest, one.menu == MenuM::eMenu_YGod ? Value{{"RestsUntil", until}} : Value(until));
        SceneM::returnMainCCSUI();
        settle();
        MenuM::clickMenu(one.menu);
        settle();
        hand::tap(one.button);
        EXPECT_TRUE(hand::waitFor([&] { return hand::reads(one.answer); }, 2));
        EXPECT_FALSE(SceneM::isOpen("UIPopupWin")) << "diamonds wouldn't help";
        player.set("Gold", 1000);
        const std::string before = moneyOf(player);
        NetController::sendMsg(one.request);
        settle();
        EXPECT_EQ(moneyOf(player), before);
    }
}

TEST(Sales, NobodyPaysForWhatHasJustComeForNothing) {
    const struct {
        const char* what;
        std::function<void()> open;
        UsedUp usedUp;
        Taps before;
        int hour;
        Taps after;
    } cases[] = {
        // clang-format off
        {"the trader's question is answered too late", open<UIBossShopController>, {},
         {"UIBossShop/Button_Refresh"}, 21, {"Button_ok"}},
        {"the trader is asked just after his goods have come", open<UIBossShopController>, {},
         {}, 21, {"UIBossShop/Button_Refresh", "Button_ok"}},
        {"refreshes of the Soul Tree", menu(MenuM::eMenu_YGod), {{"TreeDeals", 5}},
         {"Button_Add"}, 0, {"UIPopupWin/GoToBtn", "UIPopupWin/GoToBtn"}},
        {"souls for coins", menu(MenuM::eMenu_Pub), {{"SoulGatherings", 1}},
         {}, 0, {"Btn_StarOk"}},
        {"souls for diamonds", menu(MenuM::eMenu_Pub), {{"GrandSoulGatherings", 4}},
         {"Btn_StarAdvOK"}, 0, {"OkBtn"}},
        // clang-format on
    };
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(45, {{"Gold", 5000}, {"BossCoin", 5000}});
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        SceneM::returnMainCCSUI();
        turnTo(one.hour, -60);
        settle();
        use(player, one.usedUp);
        one.open();
        settle();
        tapAll(one.before);
        const std::string before = moneyOf(player);
        turnTo(one.hour, 3);  // the screens haven't asked the server anew yet
        tapAll(one.after);
        EXPECT_EQ(moneyOf(player), before);
    }
}
