#include "recruit/UnseenDraws.h"

#include "base/Owner.h"
#include "catalogue/Records.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "engine/Timers.h"
#include "engine/Touch.h"
#include "framework/SceneM.h"
#include "menu/GameGuideM.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "recruit/DrawChest.h"
#include "recruit/DrawShow.h"
#include "recruit/UIDrawPrizes.h"

#include <algorithm>
#include <map>
#include <optional>

using DrawMgr::DrawType;

namespace {

constexpr double kLook = 0.5;  // seconds from one look whether the player can be told to the next

/// How many the player owns, by the kind of a reward and its id.
using Belongings = std::map<std::pair<int, int>, int>;

/// A draw whose answer hasn't come.
struct Draw {
    DrawType type;
    int serial;                         // of the request
    int price, money;                   // what it costs, and what the player had before it
    std::optional<Belongings> owned{};  // before it
    bool lost = false;                  // the answer can't come any more
};
struct Prizes {
    int number;
    std::vector<RewardEntry> all;
};

struct State {
    Ref<Node> run;                      // stands above all scenes while this run of the game lasts
    std::string player;                 // whose draws these are
    std::optional<Belongings> owned{};  // nothing until the server has told it after the last draw
    std::vector<Draw> awaited{};        // the oldest first
    std::vector<Prizes> unseen{};       // the oldest first
    int latest = 0;
};
State state;
Owner started;
Handle counting;

Belongings read(const Value& heroes) {
    Belongings owned;
    for (const HeroRecord& hero : readList<HeroRecord>(heroes, "HeroLst", "HeroNum")) {
        owned[{RewardEntry::Hero, hero.id}] = 1;
        owned[{RewardEntry::Souls, hero.id}] = hero.soulNum;
    }
    for (const HeroRecord& waiting : readList<HeroRecord>(heroes, "HeroSoulLst", "HeroSoulNum"))
        owned[{RewardEntry::Souls, waiting.id}] = waiting.soulNum;
    for (const auto& [list, length] : {std::pair{"EqpLst", "EqpNum"}, {"GdsLst", "GdsNum"}})
        for (const ItemStack& stack : readList<ItemStack>(heroes, list, length))
            owned[{RewardEntry::Item, stack.id}] = stack.num;
    return owned;
}

bool liesIn(const DrawChest& chest, int itemId) {
    const Value& row = DB::getTable("packagedetailprop").find([&](const Value& one) {
        return one["PackageID"].integer() == chest.package && one["HeroType"].integer() != 1 &&
               one["BusinessID"].integer() == itemId;
    });
    return !row.isNothing();
}

int paidSince(const Draw& draw) {
    return draw.money - chestOf(draw.type).balance();
}

/// Gives what a lost draw has brought, or nothing when there is a doubt.
std::vector<RewardEntry> prizesOf(const Draw& draw, const Belongings& now) {
    if (!draw.owned || paidSince(draw) != draw.price) return {};
    Belongings more = now;
    for (const auto& [thing, count] : *draw.owned) more[thing] -= count;
    std::vector<RewardEntry> prizes;
    for (auto it = more.rbegin(); it != more.rend(); ++it) {  // whole heroes stand first
        const auto& [kind, id] = it->first;
        if (it->second == 0) continue;
        // A draw takes no things away, and brings only what lies in its chest.
        if (it->second < 0 || (kind == RewardEntry::Item && !liesIn(chestOf(draw.type), id))) return {};
        prizes.push_back({.kind = kind, .count = it->second, .id = id});
    }
    return prizes;
}

/// Finds out what became of the lost draws. When nothing was paid and nothing came, the request never reached the
/// server.
void settleLost() {
    for (const Draw& draw : state.awaited) {
        if (!draw.lost) continue;
        std::vector<RewardEntry> prizes = prizesOf(draw, *state.owned);
        if (!prizes.empty())
            UnseenDraws::keep(std::move(prizes));
        else if (draw.price > 0 && paidSince(draw) >= draw.price)
            UISystemTips::SystemTips("draw_paid_unseen");
    }
    std::erase_if(state.awaited, [](const Draw& draw) { return draw.lost; });
}

/// Called when the connection is another one: no answer comes any more.
void lose() {
    counting.end();
    for (Draw& draw : state.awaited) draw.lost = true;
}

bool canBeTold() {
    return game::LoadComplete && !SceneM::isChanging() && !SceneM::isNetLayerOpen() && touches::enabled() &&
           !GameGuideM::alreadyOpen() && !TriggerGuideM::alreadyOpen() && !SceneM::curScene().find(DrawShow::kLayer);
}

void tell() {
    if (state.unseen.empty() || !canBeTold()) return;
    const Prizes& next = state.unseen.front();
    SceneM::open<UIDrawPrizes>(next.all, [number = next.number] { UnseenDraws::forget(number); });
}

}  // namespace

void UnseenDraws::init() {
    if (!state.run || state.player != PlayerM::getPlayerId())
        state = {.run = SceneM::globalNode(), .player = PlayerM::getPlayerId()};
    const auto settle = [] {
        if (!state.awaited.empty()) count();
    };
    NotificationCenter::listen<NetConnectEvent>(started, lose);
    NotificationCenter::listen<AskAgain>(started, settle);
    timers::every(started, kLook, tell);
    lose();
    settle();
}

void UnseenDraws::cleanup() {
    started.endAll();
}

/// The hero screen hears this reply otherwise, so it is heard here only once for each request.
void UnseenDraws::count() {
    counting.end();
    state.owned.reset();
    counting = NetController::on(
        started, msgid_P_OPROLETAB_ACK,
        [](const Reply& reply) {
            counting.end();
            state.owned = read(reply.data);
            settleLost();
        },
        [](const Reply&) { counting.end(); });
    NetController::sendMsg(msgid_P_OPROLETAB_REQ, {{"Ext", 0}}, false);
}

void UnseenDraws::asked(DrawType type) {
    const DrawChest& chest = chestOf(type);
    state.awaited.push_back({.type = type,
                             .serial = NetController::lastSerial(),
                             .price = chest.priceNow(type == chest.ten),
                             .money = chest.balance(),
                             .owned = state.owned});
}

DrawType UnseenDraws::answered(const Reply& reply) {
    const auto draw = std::ranges::find(state.awaited, reply.serial, &Draw::serial);
    if (draw == state.awaited.end()) return DrawMgr::getType();
    // The server answers in order, so no answer to an older draw can come any more. What that has brought can't be told
    // from what this one brings.
    std::for_each(state.awaited.begin(), draw, [](Draw& older) {
        older.lost = true;
        older.owned.reset();
    });
    const DrawType type = draw->type;
    state.awaited.erase(draw);
    count();
    return type;
}

void UnseenDraws::keep(std::vector<RewardEntry> prizes) {
    if (!prizes.empty()) state.unseen.push_back({++state.latest, std::move(prizes)});
}

int UnseenDraws::latest() {
    return state.latest;
}

void UnseenDraws::forget(int number) {
    std::erase_if(state.unseen, [number](const Prizes& prizes) { return prizes.number == number; });
}
