#include "shop/ShopM.h"

#include "base/Clock.h"
#include "catalogue/ItemM.h"
#include "db/DB.h"
#include "engine/Preferences.h"
#include "framework/Audio.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "shop/Purchase.h"
#include "uikit/PopWinM.h"

#include <algorithm>
#include <cmath>

using namespace ShopM;

namespace {

constexpr int kNoPrice = 65535;  // for a refresh, when the table has none

struct State {
    std::vector<ShopGrid> grids;
    bool open = false;  // the mysterious shop has answered
    int NARHour = 0, RNum = 0;
    std::vector<StoreGoods> store;
    Purchase purchase;  // of a place in the mysterious shop, or of the store's goods by their id
};
State state;
Owner started;

const Value& rules() {
    return DB::getTable("shopprop")[1];
}

/// How many pieces an entry tells. No shop has fewer than none.
int countIn(const Value& entry, std::string_view field) {
    return entry[field].amount();
}

ShopPrice priceIn(const Value& entry) {
    return {.full = std::max(entry["Price"].number(), 0.0),
            .diamonds = entry["PriceType"].integer() != 0,
            .percent = entry["Percent"].integer(100)};
}

// ---- the mysterious shop

void takeGrids(const Value& list) {
    state.grids.clear();
    int place = 0;
    for (const Value& entry : list.items()) {
        ++place;
        if (const int id = entry["KindID"].integer(); id != 0)
            state.grids.push_back({place, id, countIn(entry, "Num"), priceIn(entry)});
    }
}

void onOpened(const Reply& reply) {
    Audio::playSound("tl_shop1");
    state.open = true;
    state.NARHour = reply["NARHour"].integer();
    state.RNum = reply["RNum"].amount();
    takeGrids(reply["ItemInfo"]);
    NotificationCenter::postEvent(UpDateMysterGoods{});
}

void onRefreshed(const Reply& reply) {
    state.purchase.answered(reply);
    state.RNum = reply["RNum"].amount();
    takeGrids(reply["ItemInfo"]);
    NotificationCenter::postEvent(UpDateMysterGoods{.isRefresh = true});
}

void onGridBought(const Reply& reply) {
    const int place = reply["GridIdx"].integer(state.purchase.answered(reply).what);
    for (ShopGrid& grid : state.grids)
        if (grid.place == place) grid.Num = 0;
    NotificationCenter::postEvent(UpDateMysterGoods{.place = place});
}

// ---- the props store

int boughtIn(const Value& purchases, int id) {
    for (const Value& purchase : purchases.items())
        if (purchase["GoodID"].integer() == id) return countIn(purchase, "BuyNum");
    return 0;
}

void onStoreOpened(const Reply& reply) {
    state.store.clear();
    for (const Value& entry : reply["PropItemInfo"].items()) {
        const int id = entry["GoodID"].integer(), hot = entry["IsRecommend"].integer();
        state.store.push_back({.GoodID = id,
                               .Type = StoreType(entry["Type"].integer()),
                               .Idx = entry["Idx"].integer(),
                               .NeedLevel = entry["NeedLevel"].integer(),
                               .CoinNum = countIn(entry, "CoinNum"),
                               .BuyNum = boughtIn(reply["ItemInfo"], id),
                               .IsRecommend = hot == 1 || hot == 2,
                               .price = priceIn(entry)});
    }
    std::ranges::stable_sort(state.store, std::greater{}, &StoreGoods::Idx);
    NotificationCenter::postEvent(UpDateShopGoods{});
}

void onGoodsBought(const Reply& reply) {
    const Purchase::Of bought = state.purchase.answered(reply);
    for (StoreGoods& goods : state.store)
        if (goods.GoodID == bought.what) goods.BuyNum += bought.count;
    NotificationCenter::postEvent(UpDateShopGoods{bought.what});
}

// ---- refusals

/// Names the kind of what the player is short of money for, as it stands inside a sentence: "gear", "gems".
std::string kindOf(int id) {
    std::string name =
        ItemM::isItem(id) ? GoodsKindM::getKindNameByID(ItemM::getDB(id)["MainKindID"].integer()) : getTips("equip");
    if (name.empty()) name = getTips("item");
    if (name[0] >= 'A' && name[0] <= 'Z') name[0] += 'a' - 'A';
    return name;
}

void onRefused(const Reply& reply) {
    const Purchase::Of wanted = state.purchase.answered(reply);
    const std::string deed = reply.id == msgid_P_RITEM_ACK       ? getTips("refresh")
                             : reply.id == msgid_P_STORE_BUY_ACK ? getTips("buy") + kindOf(wanted.what)
                                                                 : getTips("buy");
    PopWinM::JudgeMoneyFor(reply.errCode(), deed);
    if (reply.errCode() == errcode::shop_goods_changed) NetController::askAgain();
}

const NetController::Handlers kHandlers{{msgid_P_OPSHOP_ACK, onOpened},
                                        {msgid_P_RITEM_ACK, onRefreshed, onRefused},
                                        {msgid_P_BITEM_ACK, onGridBought, onRefused},
                                        {msgid_P_OPSTORE_ACK, onStoreOpened},
                                        {msgid_P_STORE_BUY_ACK, onGoodsBought, onRefused}};

// ---- visits

/// A moment's date and hour as one number: 2024053118.
int stampOf(double moment) {
    const timing::Date date = timing::date(moment);
    return ((date.year * 100 + date.month) * 100 + date.day) * 100 + date.hour;
}

std::string visitKey() {
    return PlayerM::getPlayerId() + "shoptip";
}

}  // namespace

int ShopPrice::tenths() const {
    return percent == 100 ? 10 : std::max(percent / 10, 0);
}

double ShopPrice::of(int count) const {
    return std::floor(full * count * tenths() / 10);
}

void ShopM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void ShopM::cleanup() {
    started.endAll();
}

void ShopM::open() {
    state.purchase.letGo();
    saveOpenTime();
    NetController::sendMsg(msgid_P_OPSHOP_REQ);
    NetController::sendMsg(msgid_P_OPSTORE_REQ);
}

const std::vector<ShopGrid>& ShopM::getShopMysterData() {
    return state.grids;
}
bool ShopM::canRefresh() {
    return state.open;
}
int ShopM::getRefreshTime() {
    return state.NARHour;
}
DayHours ShopM::refreshHours() {
    return DayHours(rules()["FreeRefreshTimePoints"]);
}
int ShopM::getRefeshCoin() {
    return ListCell(rules()["RefreshGold"]).afterCount(state.RNum).integer(kNoPrice);
}

void ShopM::refresh() {
    state.purchase.ask(msgid_P_RITEM_REQ, {{"GFlag", 1}});
}
void ShopM::buyGrid(int place) {
    state.purchase.ask(msgid_P_BITEM_REQ, {{"GridIdx", place}}, place);
}

std::vector<StoreGoods> ShopM::screeningWithType(StoreType type) {
    std::vector<StoreGoods> shelf;
    for (const StoreGoods& goods : state.store)
        if (goods.Type == type && goods.NeedLevel <= PlayerM::getPlayLevel()) shelf.push_back(goods);
    return shelf;
}
void ShopM::buyGoods(int id, int count) {
    state.purchase.ask(msgid_P_STORE_BUY_REQ, {{"ItemID", id}, {"BuyNum", count}}, id, count);
}

bool ShopM::getShopTip() {
    return preferences::integer(visitKey()) < stampOf(refreshHours().last());
}
void ShopM::saveOpenTime() {
    preferences::set(visitKey(), stampOf(timing::calendar()));
    preferences::flush();
}
