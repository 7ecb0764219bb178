#include "signin/SignM.h"

#include "messages/Constants.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <algorithm>

namespace {

struct State {
    Value calendar;                                 // as the server has told it last
    std::vector<std::vector<RewardEntry>> rewards;  // of each day
};
State state;
Owner started;

std::optional<int> numberIn(const char* field) {
    const Value& number = state.calendar[field];
    return number.isNothing() ? std::nullopt : std::optional(number.integer());
}

/// No month has more days than the longest one, whatever the server says.
std::optional<int> daysIn(const char* field) {
    const auto days = numberIn(field);
    return days ? std::optional(std::clamp(*days, 0, G_DEF::SIGN_IN_DAY_MAX_NUM)) : days;
}

void onCalendar(const Reply& reply) {
    state.calendar = reply.data;
    state.rewards.clear();
    for (const Value& day : reply["GoodIF"].items()) state.rewards.push_back(rewardsOfDay(day));
    NetController::tell(reply);
}

const NetController::Handlers kHandlers{{msgid_P_OP_SIGNIN_ACK, onCalendar}, {msgid_P_SIGNIN_ACK, NetController::tell}};

}  // namespace

void SignM::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void SignM::cleanup() {
    started.endAll();
}

void SignM::requestCalendar() {
    NetController::sendMsg(msgid_P_OP_SIGNIN_REQ);
}
void SignM::requestSign() {
    NetController::sendMsg(msgid_P_SIGNIN_REQ);
}

std::optional<int> SignM::getTotalDay() {
    return daysIn("SignDays");
}
std::optional<int> SignM::getMonth() {
    return numberIn("CurMonth");
}
std::optional<int> SignM::getGetDay() {
    return daysIn("GDayNum");
}
std::optional<int> SignM::getGSingNum() {
    return numberIn("GSignNum");
}
std::optional<int> SignM::getRemainDay() {
    const auto all = getTotalDay();
    return all ? std::optional(*all - getGetDay().value_or(0)) : all;
}
std::optional<int> SignM::getIsSign() {
    return numberIn("IsSign");
}
int SignM::getHasMakeUp() {
    return state.calendar["HasMakeUp"].integer();
}
int SignM::getIsMakeUp() {
    return state.calendar["IsMakeUp"].integer();
}

const Value& SignM::getDataByIndex(int day) {
    return day > 0 ? state.calendar["GoodIF"][day - 1] : kNothing;
}
bool SignM::getIsVipByIndex(int day) {
    return getDataByIndex(day)["IsDiff"].integer() == 1;
}
int SignM::getVipByIndex(int day) {
    return getDataByIndex(day)["VipLv"].integer();
}
int SignM::getRewardNumByIndex(int day) {
    return getDataByIndex(day)["EncNum"].integer();
}
const std::vector<RewardEntry>& SignM::getSignData(int day) {
    static const std::vector<RewardEntry> none;
    const bool known = day > 0 && static_cast<std::size_t>(day) <= state.rewards.size();
    return known ? state.rewards[static_cast<std::size_t>(day) - 1] : none;
}
