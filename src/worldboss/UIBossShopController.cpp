#include "worldboss/UIBossShopController.h"

#include "catalogue/ItemM.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/RewardEntry.h"
#include "shop/Shelf.h"
#include "uikit/UIRefreshControl.h"
#include "uikit/UIScrollNoticeController.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossShopBuyDlgController.h"

namespace {

constexpr const char* kNewGoodsAt = "21:00";
constexpr double kSway = 1.1;
constexpr float kSwayAngle = 3, kNodAngle = 1.2f;
constexpr float kGlance = 1.8f, kNewsAside = -172;  // points

/// Lets something sway to both sides without end.
Action sway(float angle) {
    return sequence({rotateTo(kSway, angle).ease(Ease::SineInOut), rotateTo(kSway, -angle).ease(Ease::SineInOut)})
        .forever();
}

/// Moves the strip of broadcasts, if one runs.
void moveNews(float by) {
    if (TouchLayer* news = SceneM::getCCSUI(UIScrollNoticeController::kScreen.name)) news->setX(by);
}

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
    get("Cups").run(sway(kSwayAngle));
    get("Trader").run(sway(kNodAngle));
    followWithEyes();
    NetController::askAgainAt(*this, DayHours(DB::getTable("bossshoptimeprop")[1]["BossShopRefreshTime"]));
    keepFresh(BossSceneM::openShop);
}

/// The trader doesn't let the cups out of his sight.
void UIBossShopController::followWithEyes() {
    Node& gaze = get("Gaze");
    const Vec2 ahead = gaze.position();
    gaze.run(sequence({moveTo(kSway, {ahead.x + kGlance, ahead.y}).ease(Ease::SineInOut),
                       moveTo(kSway, {ahead.x - kGlance, ahead.y}).ease(Ease::SineInOut)})
                 .forever());
}

void UIBossShopController::onUpdate(double) {
    get<Label>("Owned").setText(PlayerM::getNumDsc(BossSceneM::data().dragonSoulNum));
    // Broadcasts run beside the trader's horns here. In their place over other windows they would cover one.
    moveNews(kNewsAside);
}
void UIBossShopController::onExit() {
    moveNews(0);
}

void UIBossShopController::showGoods() {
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
    const bool isWare = item.MainType == BossShopItem::Thing || item.MainType == BossShopItem::Souls;
    if (!isWare || ItemM::getTypeById(item.itemID) == ItemM::Nothing) return shelf::clear(place);
    const Ware ware{.id = item.itemID,
                    .count = std::to_string(item.itemNum),
                    .money = "comm_dragonSoul",
                    .price = static_cast<double>(item.dragonSoulPrice),
                    .isSold = isSold || item.itemNum == 0};
    shelf::show(*this, place, ware, [grid] { SceneM::openAnew<UIBossShopBuyDlgController>(grid); });
}

void UIBossShopController::sold(int grid) {
    UISystemTips::SystemTips("buy_successful");
    if (Node* place = get<ListView>("ScrollView_Table").cell(grid - 1)) showPlace(*place, grid, true);
}

void UIBossShopController::askRefresh() {
    SceneM::open<UIRefreshControl>(getTips("refreshnowneed") + std::to_string(BossSceneM::data().shopRefreshCost),
                                   RewardEntry::DragonSouls, [] { NetController::sendMsg(msgid_P_OPBSSPREFRESH_REQ); });
}
