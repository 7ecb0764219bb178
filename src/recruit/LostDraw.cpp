#include "recruit/LostDraw.h"

#include "catalogue/Records.h"
#include "db/DB.h"
#include "dialogs/UISystemTips.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kInRow = 5;

bool liesIn(const DrawChest& chest, int itemId) {
    const Value& row = DB::getTable("packagedetailprop").find([&](const Value& one) {
        return one["PackageID"].integer() == chest.package && one["HeroType"].integer() != 1 &&
               one["BusinessID"].integer() == itemId;
    });
    return !row.isNothing();
}

}  // namespace

void LostDraw::onEnter() {
    listen<AnsweredEvent>([this](const AnsweredEvent& answer) {
        if (answer.messageId != msgid_P_USEPACKAGE_ACK) return;
        draw_.reset();
        count();
    });
    listen<NetConnectEvent>([this] {
        if (draw_) draw_->lost = true;
    });
    keepFresh([this] { count(); });
}

void LostDraw::asked(const DrawChest& chest, int price) {
    draw_.emplace(Draw{.chest = chest, .price = price, .money = chest.balance(), .owned = owned_});
}

/// The hero screen hears this reply otherwise, so it is heard here only once for each request.
void LostDraw::count() {
    owned_.reset();
    counting_ = on(
        msgid_P_OPROLETAB_ACK,
        [this](const Reply& reply) {
            counting_.end();
            owned_ = read(reply.data);
            if (!draw_ || !draw_->lost) return;
            tell(*draw_);
            draw_.reset();
        },
        [this](const Reply&) { counting_.end(); });
    NetController::sendMsg(msgid_P_OPROLETAB_REQ, {{"Ext", 0}}, false);
}

LostDraw::Belongings LostDraw::read(const Value& heroes) {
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

std::vector<RewardEntry> LostDraw::prizesOf(const Draw& draw, const Belongings& now) {
    if (!draw.owned || draw.money - draw.chest.balance() != draw.price) return {};
    Belongings more = now;
    for (const auto& [thing, count] : *draw.owned) more[thing] -= count;
    std::vector<RewardEntry> prizes;
    for (auto it = more.rbegin(); it != more.rend(); ++it) {  // whole heroes stand first
        const auto& [kind, id] = it->first;
        if (it->second == 0) continue;
        // A draw takes no things away, and brings only what lies in its chest.
        if (it->second < 0 || (kind == RewardEntry::Item && !liesIn(draw.chest, id))) return {};
        prizes.push_back({.kind = kind, .count = it->second, .id = id});
    }
    return prizes;
}

/// When nothing was paid and nothing came, the request never reached the server. While a guide leads the player, no
/// window may cover what the guide points at.
void LostDraw::tell(const Draw& draw) {
    const std::vector<RewardEntry> prizes = prizesOf(draw, *owned_);
    if (!prizes.empty() && !DrawMgr::getGuid()) return show(prizes);
    if (draw.chest.balance() < draw.money) UISystemTips::SystemTips("draw_paid_unseen");
}

void LostDraw::show(const std::vector<RewardEntry>& prizes) {
    Node& window = get("LostDraw");
    window.setVisible(true);
    UICommModule::putRewards(*this, get("Prizes"), prizes, kInRow);
    onTap("PrizesOk", [&window] { window.setVisible(false); });
}
