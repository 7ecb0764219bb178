#pragma once

#include "base/Value.h"

#include <vector>

/// One reward of an activity. What its states and its number mean is said by the activity's page.
struct ActivityItem {
    enum Status { NotYet, Claimable, Claimed, Missed };

    int ActivityItemID = 0;  // its row in the table `activityprop`
    int status = NotYet;
    int Num = 0;
    bool HasDouble = false;

    /// The row of the table, or nothing.
    const Value& db() const;
};

/// An activity that the server tells of, with its rewards.
struct ActivityQueue {
    /// The numbers by which the server knows the activities.
    enum Id {
        OldLevelUp = 1,
        LevelUp,
        EatFood,
        MonthCard,
        Code,
        Share,
        Questionnaire,
        Sign,
        Invitation = 16,
        Rebate,
        UseGold
    };

    int ActivityFireQueueID = 0;
    std::vector<ActivityItem> items;
};
/// Gives nothing when the server didn't list that activity. Of two with one number, the later one counts.
const ActivityQueue* findQueue(const std::vector<ActivityQueue>& queues, int queueId);

/// The server has granted a claim.
struct OpenActivityReward_success {
    int item = 0, RewardQueueID = 0;
};

// Posted when the server has listed its activities, before the window builds its pages

struct OpenLevelUp {
    const std::vector<ActivityQueue>& queues;
};
struct OpenEatFood {
    const std::vector<ActivityQueue>& queues;
};

/// What the server says of its activities, for as long as the activity centre is open. It announces the list by the
/// event `msgid_P_OPACTIVITYPAGE_ACK`, and the days of the seven-day sign-in by `msgid_P_OP_SIGNINCONTINUE_ACK`.
namespace ActivityMgr {

/// Called when the activity centre opens.
void init();
/// Called when it closes. The data can still be read.
void cleanup();
/// Asks for the list of all activities.
void requestPage();

/// The activity with its items, or nothing. A page writes into it what its claims have changed.
ActivityQueue* getDataByID(int queueId);
/// The activities in the server's order.
std::vector<int> getItemList();
/// Whether the month card can be bought.
bool getMonthCard();
bool isSignOpen();
bool isRebaOpen();
bool isUseGoldOpen();
/// Whether a questionnaire waits for answers.
bool isSurveyOpen();
/// The server's last word on the seven-day sign-in, or nothing.
const Value& getSignData();

/// Whether a page has a red dot. This takes the page's key, which is the number of its queue less one.
bool getTipById(int pageKey);
/// Lights or puts out the red dot of an activity. This takes the number of the queue. Only activities that the list
/// told of have a dot.
void setTipById(int queueId, bool shines);

/// The page on which the window opens, from 0.
void setCurrentPage(int page);
int getCurrrentPage();

}  // namespace ActivityMgr
