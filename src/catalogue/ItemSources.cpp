#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "catalogue/Records.h"
#include "catalogue/Rows.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

namespace {

constexpr int kVipGift = 7, kNowhere = 8;

struct Question {
    Ref<Owner> asks;
    const Value* thing = nullptr;
    std::function<void(const std::vector<ItemM::ItemSource>&)> found;
};

/// A reply doesn't say which thing it is about. Replies come in the order of the requests, so the last question is
/// answered by the last reply that is still to come.
struct State {
    Question last;
    int repliesToCome = 0;
    Owner listening;
};

State& state() {
    static State one;
    return one;
}

std::vector<ItemM::ItemSource> sources(const Value& reply, std::string_view list, const Value& thing) {
    static const RowsByColumn strongholds("instanceprop", "Idx"), types("instancebaseprop", "ID");
    std::vector<ItemM::ItemSource> all;
    for (const Value& entry : entriesOf(reply, list, "InstanceNum")) {
        const Value& stronghold = strongholds[entry["InstanceID"].integer()];
        if (stronghold.isNothing()) continue;
        all.push_back({.db = stronghold,
                       .nFlag = entry["OpenFlag"].integer(),
                       .nCurNum = entry["CanChalNum"].integer(),
                       .nToaNum = types[stronghold["InstanceType"].integer()]["ChalNum"].integer()});
    }
    if (const Value& place = ItemM::getProduceDB(thing["ProduceFlag"].integer()); !place.isNothing())
        all.push_back({.path = getDispText(place, "Path")});
    return all;
}

void stopListening() {
    state().repliesToCome = 0;
    state().listening.endAll();
}

void answered(const Reply& reply) {
    if (--state().repliesToCome > 0) return;
    stopListening();
    const Question question = std::exchange(state().last, {});
    if (!question.asks) return;
    if (!reply.ok()) UISystemTips::SystemTips(reply.errCode());
    question.found(sources(reply.data, "EquipInstanceLst", *question.thing));
}

}  // namespace

const Value& ItemM::getProduceDB(int source) {
    static const RowsByColumn places("produceprop", "ID");
    return places[source == kVipGift && !config::OPEN_VIP ? kNowhere : source];
}

std::vector<ItemM::ItemSource> ItemM::getSoulSources(int heroId, const Value& entry) {
    return sources(entry, "InstanceLst", HeroM::getDB(heroId));
}

void ItemM::getItemOutputSource(Owner& asks, int id, Wanted wanted,
                                std::function<void(const std::vector<ItemSource>&)> found) {
    State& all = state();
    all.last = {asks, wanted == HeroSoul ? &HeroM::getDB(id) : &getDBByID(id), std::move(found)};
    if (NetController::isConnect() && all.repliesToCome++ == 0) {
        NetController::on(all.listening, msgid_P_EQUIP_INSTANCE_ACK, answered, answered);
        // Replies that were still to come when the connection was lost never come.
        NotificationCenter::listen<NetConnectEvent>(all.listening, stopListening);
    }
    NetController::sendMsg(msgid_P_EQUIP_INSTANCE_REQ, {{"EquipID", id}, {"GoodType", wanted}}, false);
}
