#include "activity/ActivityMainController.h"
#include "localworld/Daily.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "shop/UIShopController.h"
#include "signin/UISignController.h"
#include "social/UIEmailController.h"
#include "tests/Playground.h"
#include "worldboss/UIBossShopController.h"

#include <gtest/gtest.h>

namespace {

struct Screen {
    std::function<void()> open;
    int request;  // which tells the screen what it shows
    std::optional<int> newGoodsAt = {};
};

std::function<void()> menu(const char* id) {
    return [id] { MenuM::clickMenu(id); };
}

const Screen kScreens[] = {
    {menu(MenuM::eMenu_Bag), msgid_P_OPENBAG_REQ},
    {menu(MenuM::eMenu_Role), msgid_P_OPROLETAB_REQ},
    {menu(MenuM::eMenu_Task), msgid_P_OPTASK_REQ},
    {menu(MenuM::eMenu_Soc), msgid_P_OPEN_SOC_TAB_REQ},
    {menu(MenuM::eMenu_Smi), msgid_P_OPEN_SMITHY_REQ},
    {menu(MenuM::eMenu_YGod), msgid_P_OPYGOD_REQ},
    {menu(MenuM::eMenu_Arena), msgid_P_OPENRACE_REQ},
    {menu(MenuM::eMenu_Tower), msgid_P_OPTOWER_REQ},
    {menu(MenuM::eMenu_DHero), msgid_P_OPPACKAGE_REQ},
    {menu(MenuM::eMenu_Pub), msgid_P_OPPUBTAB_REQ},
    {menu(MenuM::eMenu_Battle), msgid_P_OPINSTAB_REQ},
    {menu(MenuM::eMenu_Shop), msgid_P_OPSHOP_REQ, 12},
    {menu(MenuM::eMenu_ArenaShop), msgid_P_OPRACESHOP_REQ, 21},
    {[] { SceneM::open<UISignController>(); }, msgid_P_OP_SIGNIN_REQ},
    {[] { SceneM::open<UIEmailController>(); }, msgid_P_OPMAILTAB_REQ},
    {[] { SceneM::open<ActivityMainController>(); }, msgid_P_OPACTIVITYPAGE_REQ},
    {[] { SceneM::open<UIBossShopController>(); }, msgid_P_OPBSSP_REQ, 21},
    {menu(MenuM::eMenu_Boss), msgid_P_OPBSMAP_REQ},
};

/// Turns the clock to the next time at which the day has that hour, and on by the minute in which all players ask.
void turnTo(int hour) {
    const timing::Date now = timing::date();
    const int seconds = ((hour - now.hour) * 60 - now.minute) * 60 - now.second;
    timing::turn((seconds > 0 ? seconds : seconds + 24 * 3600) + 60);
}

}  // namespace

TEST(Fresh, EachScreenAsksAnewWhenWhatItShowsMayHaveChanged) {
    Playground play;
    play.enterAsVeteran(42);
    std::map<int, int> asked;
    bool waited = false;
    play.servers.first.watch = [&](int request, const Value&) {
        ++asked[request];
        waited = waited || SceneM::globalNode().get("UIModalLayer").visible();
    };
    for (const Screen& screen : kScreens) {
        SCOPED_TRACE(messageName(screen.request));
        screen.open();
        hand::wait(0.5);
        const auto asksOnce = [&](const std::function<void()>& change) {
            asked.clear();
            waited = false;
            change();
            hand::wait(0.5);
            return asked[screen.request] == 1 && !waited;
        };
        EXPECT_TRUE(asksOnce([] { turnTo(0); })) << "a new day";
        EXPECT_TRUE(asksOnce([] { PlayerM::setPlayLevel(PlayerM::getPlayLevel() + 1); })) << "a new level";
        if (screen.newGoodsAt) EXPECT_TRUE(asksOnce([&] { turnTo(*screen.newGoodsAt); })) << "new goods";
        asked.clear();
        play.servers.first.cutAll();
        EXPECT_TRUE(hand::waitFor([&] { return asked[screen.request] > 0; })) << "a new connection";
        hand::wait(0.5);
        SceneM::returnMainCCSUI();
    }
}

TEST(Fresh, WhatWasUsedUpTodayIsThereAgainAfterMidnight) {
    const struct {
        std::function<void()> open;
        const char* count;  // of the day, as the server keeps it
        int all;
        const char *label, *before, *after;
    } cases[] = {
        {menu(MenuM::eMenu_DHero), "FreeCoinDraws", 5, "Label_CostOne1", "10000", "Free today: 5/5"},
        {menu(MenuM::eMenu_Pub), "SoulGatherings", 2, "Count", "0/2", "2/2"},
        {menu(MenuM::eMenu_Tower), "TowerResets", 1, "Label_ResetNum", "0", "1"},
        {[] {
             SceneM::open<UIShopController>(UIShopController::PropsShop);
             hand::wait(0.5);
             hand::tap("Button_material");
         },
         "Bought20002", 10, "ScrollView_prop/Ware#2/Label_ItenNum", "0/10", "10/10"},
    };
    Playground play({}, "EN");
    localworld::Player& player = play.enterAsVeteran(45);
    for (const auto& now : cases) {
        SCOPED_TRACE(now.count);
        localworld::Daily{now.count}.add(player, now.all);
        now.open();
        hand::wait(0.5);
        EXPECT_EQ(hand::read(now.label), now.before);
        turnTo(0);
        hand::wait(0.5);
        EXPECT_EQ(hand::read(now.label), now.after);
        SceneM::returnMainCCSUI();
    }
}
