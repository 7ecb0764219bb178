#include "activity/ActivityMgr.h"

#include "db/DB.h"
#include "framework/NotificationCenter.h"
#include "messages/ErrCode.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <algorithm>
#include <map>

namespace {

constexpr int kSignDays = 7;
constexpr int kMostLeft = 99999;  // days or places that an item can have left
constexpr int kSignListed = 1;    // an error code with which the days of the sign-in come all the same

struct State {
    std::vector<ActivityQueue> queues;
    std::map<int, bool> dots;  // by the number of the queue
    bool canBuyMonthCard = true;
    bool signOpen = false, rebateOpen = false, useGoldOpen = false, surveyOpen = false;
    Value signData;
    int page = 0;
};
State state;
Owner started;

std::vector<ActivityQueue> queuesIn(const Value& reply) {
    std::vector<ActivityQueue> queues;
    const Value& all = reply["ActivityAllQueue"];
    for (const Value& queue : entriesOf(all, "ActivityAllQueue", "QueueNum")) {
        ActivityQueue& read = queues.emplace_back();
        read.ActivityFireQueueID = queue["ActivityFireQueueID"].integer();
        for (const Value& item : entriesOf(queue, "ActivityFireItem", "ItemFireNum"))
            read.items.push_back({.ActivityItemID = item["ActivityItemID"].integer(),
                                  .status = item["status"].integer(),
                                  .Num = item["Num"].within(0, kMostLeft),
                                  .HasDouble = item["HasDouble"].truth()});
    }
    return queues;
}

bool hasClaimable(const ActivityQueue& queue) {
    return std::ranges::any_of(queue.items,
                               [](const ActivityItem& item) { return item.status == ActivityItem::Claimable; });
}

/// Gift codes and the share page never have a dot.
void loadTipList() {
    state.dots.clear();
    for (const int queue :
         {ActivityQueue::LevelUp, ActivityQueue::EatFood, ActivityQueue::MonthCard, ActivityQueue::Code,
          ActivityQueue::Share, ActivityQueue::Questionnaire, ActivityQueue::Sign, ActivityQueue::Invitation})
        state.dots[queue] = false;
    for (const ActivityQueue& queue : state.queues) {
        const int id = queue.ActivityFireQueueID;
        if (id != ActivityQueue::Code && id != ActivityQueue::Share && hasClaimable(queue)) state.dots[id] = true;
    }
}

void onPage(const Reply& reply) {
    state.queues = queuesIn(reply.data);
    loadTipList();
    NotificationCenter::postEvent(OpenLevelUp{state.queues});
    NotificationCenter::postEvent(OpenEatFood{state.queues});
    state.canBuyMonthCard = reply["MonthCardCanBuy"].truth(state.canBuyMonthCard);
    const auto isOpen = [&](const char* flag) { return reply[flag].integer() == 1; };
    state.signOpen = state.signOpen || isOpen("HasEncContinue");
    state.rebateOpen = state.rebateOpen || isOpen("HasRechargeRebate");
    state.useGoldOpen = state.useGoldOpen || isOpen("HasUseGold");
    const ActivityQueue* surveys = findQueue(state.queues, ActivityQueue::Questionnaire);
    state.surveyOpen = state.surveyOpen || (surveys && hasClaimable(*surveys));
    if (isOpen("HasEncContinue")) NetController::sendMsg(msgid_P_OP_SIGNINCONTINUE_REQ);
    NetController::tell(reply);
}

void onSignDays(const Reply& reply) {
    state.signData = reply.data;
    const int signedDays = std::max(reply["GDayNum"].integer(), 0),
              listed = static_cast<int>(reply["GoodIF"].items().size());
    const bool isDue = !reply["IsSign"].truth() && signedDays < std::min(listed, kSignDays);
    ActivityMgr::setTipById(ActivityQueue::Sign, isDue);
    NetController::tell(reply);
}

const NetController::Handlers kHandlers{
    {msgid_P_OPACTIVITYPAGE_ACK, onPage},
    {msgid_P_OP_SIGNINCONTINUE_ACK, onSignDays,
     [](const Reply& reply) { reply.errCode() == kSignListed ? onSignDays(reply) : NetController::refused(reply); }}};

}  // namespace

const Value& ActivityItem::db() const {
    return DB::getTable("activityprop").find("ID", ActivityItemID);
}

const ActivityQueue* findQueue(const std::vector<ActivityQueue>& queues, int queueId) {
    const auto found = std::ranges::find(queues.rbegin(), queues.rend(), queueId, &ActivityQueue::ActivityFireQueueID);
    return found == queues.rend() ? nullptr : &*found;
}

void ActivityMgr::init() {
    state = {};
    NetController::registerMsg(started, kHandlers);
}

void ActivityMgr::cleanup() {
    started.endAll();
}

void ActivityMgr::requestPage() {
    NetController::sendMsg(msgid_P_OPACTIVITYPAGE_REQ);
}

ActivityQueue* ActivityMgr::getDataByID(int queueId) {
    return const_cast<ActivityQueue*>(findQueue(state.queues, queueId));
}

std::vector<int> ActivityMgr::getItemList() {
    std::vector<int> ids;
    for (const ActivityQueue& queue : state.queues) ids.push_back(queue.ActivityFireQueueID);
    return ids;
}

bool ActivityMgr::getMonthCard() {
    return state.canBuyMonthCard;
}
bool ActivityMgr::isSignOpen() {
    return state.signOpen;
}
bool ActivityMgr::isRebaOpen() {
    return state.rebateOpen;
}
bool ActivityMgr::isUseGoldOpen() {
    return state.useGoldOpen;
}
bool ActivityMgr::isSurveyOpen() {
    return state.surveyOpen;
}
const Value& ActivityMgr::getSignData() {
    return state.signData;
}

bool ActivityMgr::getTipById(int pageKey) {
    const auto found = state.dots.find(pageKey + 1);
    return found != state.dots.end() && found->second;
}

void ActivityMgr::setTipById(int queueId, bool shines) {
    const auto found = state.dots.find(queueId);
    if (found != state.dots.end()) found->second = shines;
}

void ActivityMgr::setCurrentPage(int page) {
    state.page = page;
}
int ActivityMgr::getCurrrentPage() {
    return state.page;
}
