#include "localworld/Offers.h"

#include "base/Clock.h"
#include "localworld/Handlers.h"

#include <algorithm>

namespace localworld {

namespace {

const char* const kEntry = "Offers";

void tellOffers(Player& player) {
    player.tell(msgid_P_MAKEUP_ENC_NTF, {{"Num", player[kEntry].size()}, {"Info", player[kEntry]}});
}

Rewards rewardsIn(const Value& offer) {
    Rewards rewards;
    for (const Value& entry : offer["EncInfo"].items())
        rewards.push_back({Kind(entry["ID"].integer()), entry["Param1"].integer(), entry["Param2"].integer()});
    return rewards;
}

}  // namespace

void offer(Player& player, const Offer& offer) {
    Value rewards = Value::list();
    for (const Reward& reward : offer.rewards)
        rewards.push({{"ID", reward.kind}, {"Param1", reward.amount}, {"Param2", reward.id}});
    Value offers = player[kEntry];
    player.set(kEntry, offers.push({{"EncID", player.add("LastOffer", 1)},
                                    {"StartTime", static_cast<int>(timing::calendar())},
                                    {"Issuer", offer.issuer},
                                    {"EName", offer.name},
                                    {"EDsc", offer.description},
                                    {"EncNum", rewards.size()},
                                    {"EncInfo", rewards}}));
    tellOffers(player);
}

AFTERWARDS(tellOffersAtLogIn) {
    if (request.id == msgid_P_LOAD_REQ && !player[kEntry].empty()) tellOffers(player);
}

ANSWER(msgid_P_GET_MAKEUP_ENC_REQ) {
    Value::List offers = player[kEntry].items();
    const auto claimed =
        std::ranges::find_if(offers, [&](const Value& one) { return one["EncID"] == request["EncID"]; });
    if (claimed == offers.end()) return refusal(errcode::makeup_have_received);
    const Granted granted = grant(player, rewardsIn(*claimed));
    offers.erase(claimed);
    player.set(kEntry, Value(std::move(offers)));
    return {{"EncNum", granted.EncInfo.size()},
            {"EncInfo", granted.EncInfo},
            {"CurCoin", player["Coin"]},
            {"CurGold", player["Gold"]}};
}

}  // namespace localworld
