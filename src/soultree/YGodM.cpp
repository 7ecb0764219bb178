#include "soultree/YGodM.h"

#include "base/Countdown.h"
#include "battle/BattleM.h"
#include "db/DB.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "messages/Constants.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"

namespace {

struct State {
    YIf tree;
    Countdown rest;
    bool noneDealt = false, first = false;
    int revivals = 0;
    struct Revival {
        int diamonds, price;  // what the player had before it, and what it costs
    };
    std::optional<Revival> asked;  // until the server has answered
};
State state;
Owner started;

const Value& rules() {
    return DB::getTable("ygodbaseprop")[1];
}

/// A reply that lacks the block changes nothing.
void takeTree(const Value& block) {
    if (!block.isObject()) return;
    PlayerM::takeTotals(block);
    state.tree = YIf::read(block);
    state.rest = Countdown(block["RCD"].number());
}

/// The answer to a revival may have got lost with the connection. When its price was paid, it counts.
void countLostRevival() {
    const auto lost = std::exchange(state.asked, {});
    if (lost && lost->diamonds - PlayerM::getGold() == lost->price) ++state.revivals;
}

void onOpened(const Reply& reply) {
    takeTree(reply["YIf"]);
    countLostRevival();
    state.noneDealt = reply["RefreshFlag"].integer() == 1 && state.tree.MIdx <= 0;
    NetController::tell(reply);
}

void onRefreshed(const Reply& reply) {
    takeTree(reply["YIf"]);
    state.noneDealt = false;
    NetController::tell(reply);
}

void onRefreshRefused(const Reply& reply) {
    NetController::refused(reply);
    NotificationCenter::postEvent(YGodRefreshRefused{});
}

void onFought(const Reply& reply) {
    state.asked.reset();
    if (!BattleM::begin(reply)) return;
    state.revivals = reply["ReliveNum"].amount();
    takeTree(reply["YIf"]);
}

void onFightRefused(const Reply& reply) {
    state.asked.reset();
    const bool tired = reply.errCode() == errcode::not_enough_phy;
    PopWinM::JudgeMoney(reply.errCode(), tired ? getTips("not_enough_phy") : "");
}

void onBought(const Reply& reply) {
    state.tree.CanBuyChalN = std::max(0, state.tree.CanBuyChalN - 1);
    state.tree.RefreshNum = reply["RefreshNum"].amount(state.tree.RefreshNum);
    NetController::tell(reply);
}

void onPurchaseRefused(const Reply& reply) {
    PopWinM::JudgeMoney(reply.errCode());
}

void onRested(const Reply& reply) {
    state.rest = {};
    NetController::tell(reply);
}

void onLineup(const Reply& reply) {
    EmbattleM::lineupOpened(EmbType::SoulTree, reply);
}

void onSaved(const Reply&) {
    NotificationCenter::postEvent(ReLoadFight{});
    EmbattleM::lineupSaved();
}

void onRuneEditor(const Reply& reply) {
    RuneM::openEditor(EmbType::SoulTree, reply);
}

const NetController::Handlers kHandlers{{msgid_P_OPYGOD_ACK, onOpened},
                                        {msgid_P_REFRESH_ACK, onRefreshed, onRefreshRefused},
                                        {msgid_P_YGOD_BATTLE_ACK, onFought, onFightRefused},
                                        {msgid_P_BUYREFRESH_ACK, onBought, onPurchaseRefused},
                                        {msgid_P_YGODBCHALCLRCD_ACK, onRested},
                                        {msgid_P_OPYGOD_SEMBTAB_ACK, onLineup},
                                        {msgid_P_OPYGOD_PUTSEMBTAB_ACK, onSaved, EmbattleM::lineupRefused},
                                        {msgid_P_OPYGOD_RUNEEDIT_ACK, onRuneEditor},
                                        {msgid_P_OPYGOD_RUNELODING_ACK, RuneM::runesLoaded, RuneM::loadingRefused}};

}  // namespace

YIf YIf::read(const Value& block) {
    const auto number = [&block](const char* name) { return block[name].amount(); };
    return {number("MIdx"),   number("HeroID"), number("Star"),       number("Level"),
            number("MPower"), number("MulEnc"), number("RefreshNum"), number("CanBuyChalN")};
}

void YGodM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
    NotificationCenter::listen<UnlockBuilding>(started, [](const UnlockBuilding& news) {
        const int building = news.buildingID != 0 ? news.buildingID : GameM::getUnlockBuilding().buildingID;
        if (building == buildId::SOUL_TREE) state.first = true;
    });
}

void YGodM::cleanup() {
    started.endAll();
}

const YIf& YGodM::getYGodIf() {
    return state.tree;
}

int YGodM::getCD() {
    return state.rest.left();
}

bool YGodM::RefreshFlag() {
    return state.noneDealt;
}

int YGodM::revivedCnt() {
    return state.revivals;
}

bool YGodM::isFirst() {
    return state.first;
}

void YGodM::fight(int boost) {
    if (boost > 0) state.asked = {PlayerM::getGold(), getReviveProp(state.revivals + 1)["NeedGold"].integer()};
    BattleM::request(msgid_P_YGOD_BATTLE_REQ, {{"Ext", 0}, {"Type", boost > 0 ? 1 : 0}, {"AscType", boost}},
                     state.tree.MIdx);
    GameGuideM::stepUpdate("SoulTreeFight");
}

const Value& YGodM::getyGodInstanceProp(int MIdx) {
    return DB::getTable("ygodinstanceprop")[MIdx];
}

const Value& YGodM::getLevelBaseProp(int difficulty) {
    return DB::getTable("ygodlevelbaseprop")[difficulty];
}

const Value& YGodM::getReviveProp(int number) {
    return DB::getTable("ygodreliveprop")[number];
}

int YGodM::getFightCost() {
    const Value& group = getyGodInstanceProp(std::max(state.tree.MIdx, 1));
    return group["CostPhyStrength"].integer();
}

std::optional<int> YGodM::getGoldByTime(int seconds) {
    const Table& bands = DB::getTable("clrcdprop");
    const Value* price = &kNothing;
    for (const Value& band : bands) {
        price = &band["NeedGold"];
        if (band["MinSecond"].integer() <= seconds && seconds <= band["MaxSecond"].integer()) break;
    }
    return price->isNothing() ? std::nullopt : std::optional(price->integer());
}

int YGodM::getGoldByRefreshNum(int boughtNum) {
    return boughtNum < 0 ? 0 : ListCell(rules()["NeedGold"]).afterCount(boughtNum).integer();
}

int YGodM::getReshshTimes() {
    return rules()["PerRefreshNum"].integer();
}
