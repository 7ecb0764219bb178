#include "worldboss/UIBossShopController.h"

#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/RewardEntry.h"
#include "shop/Shelf.h"
#include "uikit/UIRefreshControl.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossShopBuyDlgController.h"

namespace {

constexpr const char* kNewGoodsAt = "21:00";
constexpr double kSway = 1.1;
constexpr float kSwayAngle = 3;

}  // namespace

void UIBossShopController::onEnter() {
    onBack("BackBtn", [this] { close(); });
    onTap("Button_Refresh", [this] { askRefresh(); });
    get<Button>("Button_Refresh").setEnabled(false);
    listen(msgid_P_OPBSSP_ACK, [this] { showGoods(); });
    listen(msgid_P_OPBSSPREFRESH_ACK, [this] {
        showGoods();
        shelf::turnTags(get<ListView>("ScrollView_Table"));
    });
    listen(msgid_P_OPBSSPBUY_ACK, [this](const Value& bought) { sold(bought["GridID"].integer()); });
    get("Cups").run(sequence({rotateTo(kSway, kSwayAngle).ease(Ease::SineInOut),
                              rotateTo(kSway, -kSwayAngle).ease(Ease::SineInOut)})
                        .forever());
    BossSceneM::openShop();
}

void UIBossShopController::showGoods() {
    SceneM::close<UIBossShopBuyDlgController>();  // it offers what lay there before
    SceneM::close<UIRefreshControl>();
    get<Button>("Button_Refresh").setEnabled(true);
    get<Label>("Label_NextUpdateTime").setText(captioned(getTips("next_update_time"), kNewGoodsAt));
    get<Label>("Label_Cost").setText(captioned(getTips("cost"), BossSceneM::data().shopRefreshCost));
    shelf::fill(get<ListView>("ScrollView_Table"), get<Slider>("Slider_Node"),
                static_cast<int>(BossSceneM::data().shopItems.size()),
                [this](Node& place, int index) { showPlace(place, index + 1, false); });
}

void UIBossShopController::showPlace(Node& place, int grid, bool isSold) {
    const std::vector<BossShopItem>& all = BossSceneM::data().shopItems;
    if (grid < 1 || grid > static_cast<int>(all.size())) return shelf::clear(place);
    const BossShopItem& item = all[static_cast<std::size_t>(grid) - 1];
    if (item.MainType != BossShopItem::Thing && item.MainType != BossShopItem::Souls) return shelf::clear(place);
    const Ware ware{.id = item.itemID,
                    .count = std::to_string(item.itemNum),
                    .money = "comm_dragonSoul",
                    .price = static_cast<double>(item.dragonSoulPrice),
                    .isSold = isSold || item.itemNum == 0};
    shelf::show(*this, place, ware, [grid] {
        SceneM::close<UIBossShopBuyDlgController>();
        SceneM::open<UIBossShopBuyDlgController>(grid);
    });
}

void UIBossShopController::sold(int grid) {
    UISystemTips::SystemTips("buy_successful");
    if (Node* place = get<ListView>("ScrollView_Table").cell(grid - 1)) showPlace(*place, grid, true);
}

void UIBossShopController::askRefresh() {
    SceneM::close<UIRefreshControl>();
    SceneM::open<UIRefreshControl>(getTips("refreshnowneed") + std::to_string(BossSceneM::data().shopRefreshCost),
                                   RewardEntry::DragonSouls, [] { NetController::sendMsg(msgid_P_OPBSSPREFRESH_REQ); });
}
