#include "base/Clock.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "framework/functions.h"
#include "localworld/BlindPlayer.h"
#include "localworld/Daily.h"
#include "localworld/Rewards.h"
#include "menu/MenuM.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "shop/DMArenaShop.h"
#include "shop/ShopM.h"
#include "shop/ShopPopBar.h"
#include "shop/UIArenaShop.h"
#include "shop/UIShopController.h"
#include "tests/Playground.h"
#include "uikit/UIPopupWinController.h"

#include <gtest/gtest.h>

namespace {

constexpr int kLevel = 45;
constexpr int kSmallPotion = 30001;  // replaced below by what the table sells

class ShopTest : public ::testing::Test {
protected:
    void enter(Playground::Entries entries = {}) {
        player = &play.enterAsVeteran(kLevel, entries);
        play.servers.first.watch = [this](int requestId, const Value& request) { asked[requestId].push(request); };
    }
    void open(UIShopController::ShopType pane = UIShopController::MysteriousShop) {
        SceneM::open<UIShopController>(pane);
        settle();
    }
    static void settle() { EXPECT_TRUE(BlindPlayer::rest()) << "touches never came back"; }
    static void tap(std::string_view name) {
        EXPECT_TRUE(hand::tap(name)) << name;
        settle();
    }

    Playground play;
    localworld::Player* player = nullptr;
    std::map<int, Value> asked;
};

}  // namespace
