#include "social/CompenstateM.h"

#include "base/Text.h"
#include "framework/NotificationCenter.h"
#include "framework/functions.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "network/ResumedEvent.h"
#include "player/EncourageM.h"

namespace {

struct State {
    std::vector<CompensationOffer> offers;
    int claimed = 0;  // the offer that the server was asked for, until it answers
};
State state;
Owner started;

void tellOffers() {
    NotificationCenter::postEvent(msgid_P_MAKEUP_ENC_NTF, {{"Num", state.offers.size()}});
}

void onOffers(const Reply& news) {
    state.offers.clear();
    for (const Value& offer : entriesOf(news.data, "Info", "Num")) {
        const auto gifts = entriesOf(offer, "EncInfo", "EncNum");
        state.offers.push_back({.EncID = offer["EncID"].integer(),
                                .StartTime = offer["StartTime"].number(),
                                .Issuer = oneLine(offer["Issuer"].text()),
                                .EName = oneLine(offer["EName"].text()),
                                .EDsc = oneLine(offer["EDsc"].text()),
                                .rewards = rewardsOf(Value(Value::List(gifts.begin(), gifts.end())))});
    }
    tellOffers();
}

void dropClaimed() {
    std::erase_if(state.offers, [](const CompensationOffer& offer) { return offer.EncID == state.claimed; });
    state.claimed = 0;
    NotificationCenter::postEvent(CloseComBtn{});
    if (!state.offers.empty()) tellOffers();
}

void onClaimed(const Reply& reply) {
    EncourageM::createEncourage(reply["EncInfo"]);
    dropClaimed();
}

void onNotClaimed(const Reply& reply) {
    NetController::refused(reply);
    if (reply.errCode() == errcode::makeup_have_received) dropClaimed();
    state.claimed = 0;
}

void askForClaimed() {
    NetController::sendMsg(msgid_P_GET_MAKEUP_ENC_REQ, {{"EncID", state.claimed}});
}

const NetController::Handlers kHandlers{{msgid_P_MAKEUP_ENC_NTF, onOffers},
                                        {msgid_P_GET_MAKEUP_ENC_ACK, onClaimed, onNotClaimed}};

}  // namespace

void CompenstateM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
    // An offer is granted only once. So when the answer got lost, asking again tells whether the player has it.
    NotificationCenter::listen<ResumedEvent>(started, [] {
        if (state.claimed != 0) askForClaimed();
    });
}

void CompenstateM::cleanup() {
    started.endAll();
}

const std::vector<CompensationOffer>& CompenstateM::getOffers() {
    return state.offers;
}

std::string CompenstateM::getDesc() {
    std::string all;
    for (const CompensationOffer& offer : state.offers) all += captioned(offer.EName, offer.EDsc) + "   ";
    return all;
}

void CompenstateM::claim() {
    if (state.offers.empty()) return;
    state.claimed = state.offers.front().EncID;
    askForClaimed();
}
