#include "shop/DMArenaShop.h"

#include "db/DB.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "shop/Purchase.h"

using namespace DMArenaShop;

namespace {

constexpr int kSouls = 2;  // the `MainType` of what isn't a thing

struct State {
    std::vector<ArenaShopGoods> goods;
    bool open = false;  // the shop has answered
    int honour = 0, refreshPrice = 0;
    Purchase purchase;  // of a grid
};
State state;
Owner started;

void onGoods(const Reply& reply) {
    state.purchase.answered(reply);
    state.open = true;
    state.honour = reply["LastFeats"].integer(state.honour);
    state.refreshPrice = reply["RefreshFeats"].integer(state.refreshPrice);
    state.goods.clear();
    for (const Value& entry : entriesOf(reply.data, "GridInfo", "GridNum"))
        state.goods.push_back({.GridID = entry["GridID"].integer(),
                               .GoodID = entry["GoodID"].integer(),
                               .GoodNum = entry["GoodNum"].amount(),
                               .Feats = entry["Feats"].amount(),
                               .IsBuyOut = entry["IsBuyOut"].truth(),
                               .isSouls = entry["MainType"].integer() == kSouls});
    NotificationCenter::postEvent(UpDateArenaGoods{});
}

void onBought(const Reply& reply) {
    state.honour = reply["LastFeats"].integer(state.honour);
    const int bought = state.purchase.answered(reply).what;
    for (ArenaShopGoods& goods : state.goods)
        if (goods.GridID == bought) goods.IsBuyOut = true;
    NotificationCenter::postEvent(UpDateArenaGoods{bought});
}

void onRefused(const Reply& reply) {
    state.purchase.answered(reply);
    NetController::refused(reply);
    if (reply.errCode() == errcode::shop_goods_changed) NetController::askAgain();
}

const NetController::Handlers kHandlers{{msgid_P_OPRACESHOP_ACK, onGoods},
                                        {msgid_P_OPRACESHOPREFRESH_ACK, onGoods, onRefused},
                                        {msgid_P_OPRACESHOPBUY_ACK, onBought, onRefused}};

}  // namespace

void DMArenaShop::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void DMArenaShop::cleanup() {
    started.endAll();
}

void DMArenaShop::open() {
    state.purchase.letGo();
    NetController::sendMsg(msgid_P_OPRACESHOP_REQ);
}
void DMArenaShop::refresh() {
    state.purchase.ask(msgid_P_OPRACESHOPREFRESH_REQ, {{"Ext", 0}});
}
void DMArenaShop::buy(int gridId) {
    state.purchase.ask(msgid_P_OPRACESHOPBUY_REQ, {{"GridID", gridId}}, gridId);
}

const std::vector<ArenaShopGoods>& DMArenaShop::getDataList() {
    return state.goods;
}
bool DMArenaShop::canRefresh() {
    return state.open;
}
int DMArenaShop::getLastFeat() {
    return state.honour;
}
int DMArenaShop::getRefreshFeats() {
    return state.refreshPrice;
}
std::string DMArenaShop::getRefreshTime() {
    return getDispText(DB::getTable("racebase")[1], "RaceShopFreeRefreshTimeDes");
}
DayHours DMArenaShop::refreshHours() {
    return DayHours(DB::getTable("racebase")[1]["RaceShopFreeRefreshTime"]);
}
