#include "recruit/DrawMgr.h"

#include "base/Owner.h"
#include "db/DB.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/Constants.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "recruit/DrawResults.h"
#include "recruit/UnseenDraws.h"
#include "uikit/PopWinM.h"

using namespace DrawMgr;

namespace {

enum Package { Empty, ForCoins, ForDiamonds };

struct State {
    DrawType type = None;
    PackageFreeState coins, diamonds;
    bool guided = false;
};
State state;
int goldFlag = 0;  // outlives a log-out: the screen shows it before the server has answered
Owner started;

PackageFreeState readState(const Value& block) {
    return {Countdown(block["GFreeTime"].number()), block["FreeNum"].amount(), block["FreeOver"].truth()};
}

/// A chest that the server doesn't name has nothing to wait for. The screen itself tells the guides that it was opened,
/// because this reply comes again after a lost connection.
void onOpened(const Reply& reply) {
    state.coins = state.diamonds = {};
    for (int place = 0; place < G_DEF::MAX_PACKAGE_NUM; ++place) {
        const Value& slot = reply["ItemInfo"][place];
        const int package = slot["PackageID"].integer();
        if (package == ForCoins) state.coins = readState(slot);
        if (package != ForDiamonds) continue;
        state.diamonds = readState(slot);
        goldFlag = slot["GoldFlag"].integer();
    }
    NotificationCenter::postEvent(msgid_P_OPPACKAGE_ACK);
}

/// Gives the results of the last draw. A hero whom the player has already is worth his souls.
std::vector<RewardEntry> prizes(bool ten) {
    std::vector<RewardEntry> all;
    const auto add = [&all](const auto& drawn) {
        all.push_back(drawn.params);
        if (drawn.nType == drawn.OwnedHero) all.back().kind = RewardEntry::Souls;
    };
    if (ten)
        for (const TenDrawItem& drawn : DMCoinTen::getAllList()) add(drawn);
    else if (const auto& drawn = DMLottery::getOneReward())
        add(*drawn);
    return all;
}

/// The screen finds everything up to date when it hears of the draw.
void onDrawn(const Reply& reply) {
    state.type = UnseenDraws::answered(reply);
    NotificationCenter::postEvent(OpenBtnTouch{false});
    if (goldFlag != kPromisesTen && state.type == DiamondSingle) {
        goldFlag = kPromisesTen;
        NotificationCenter::postEvent(CheckFirstDraw{});
    }
    if (state.type == CoinSingle) state.coins = readState(reply.data);
    if (state.type == DiamondSingle) state.diamonds = readState(reply.data);
    if (state.type != None) {
        const bool ten = state.type == CoinTen || state.type == DiamondTen;
        ten ? DMCoinTen::init(reply.data) : DMLottery::init(reply.data);
        UnseenDraws::keep(prizes(ten));
    }
    NotificationCenter::postEvent(msgid_P_USEPACKAGE_ACK);
}

void onRefused(const Reply& reply) {
    UnseenDraws::answered(reply);
    NotificationCenter::postEvent(OpenBtnTouch{true});
    const int code = reply.errCode();
    if (code == errcode::coin_not_enough) return PopWinM::JudgeMoney(code, getTips("not_enough_gold"));
    if (code == errcode::gold_not_enough) return PopWinM::JudgeMoney(code, getTips("not_enough_gem"));
    NetController::refused(reply);
}

const NetController::Handlers kHandlers{{msgid_P_OPPACKAGE_ACK, onOpened},
                                        {msgid_P_USEPACKAGE_ACK, onDrawn, onRefused}};

}  // namespace

void DrawMgr::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void DrawMgr::cleanup() {
    started.endAll();
}

DrawType DrawMgr::getType() {
    return state.type;
}
void DrawMgr::setType(DrawType type) {
    state.type = type;
}

const PackageFreeState& DrawMgr::getCoinInfo() {
    return state.coins;
}
const PackageFreeState& DrawMgr::getGoldInfo() {
    return state.diamonds;
}

int DrawMgr::getOneGold() {
    return goldFlag;
}

bool DrawMgr::getGuid() {
    return state.guided;
}
void DrawMgr::setGuid(bool guided) {
    state.guided = guided;
}

const Value& DrawMgr::getDataById(int buyType) {
    return DB::getTable("packageprop").find("BuyType", buyType);
}
