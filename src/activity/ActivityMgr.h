#pragma once

#include "player/RewardEntry.h"

#include <functional>
#include <string>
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

// The way of a claim. A page that has something to claim posts OpenActivityReward. The centre asks the server for it,
// and after a good reply, in this order: it puts the activity's red dot out, shows the rewards, writes them into the
// player's record, and posts OpenActivityReward_success. Until then the page shows the reward as it was. Each page
// listens for the success from `onEnter` on, and takes only that of its own activity and item:
//
//     listen<OpenActivityReward_success>([this](const OpenActivityReward_success& claimed) {
//         if (claimed.RewardQueueID == ActivityQueue::Share) showClaimed(claimed.item);
//     });
//     onTap("btn_share", [] { NotificationCenter::postEvent(OpenActivityReward{ActivityQueue::Share, kItem}); });

/// The player claims an item of an activity.
struct OpenActivityReward {
    int queueId = 0, itemId = 0;
    /// Set when the page's own request has brought the reward already, with the reply in `data`. The centre then shows
    /// and applies it without asking the server, and posts no success.
    bool isShowNow = false;
    Value data = {};
};
/// The server has granted a claim.
struct OpenActivityReward_success {
    int item = 0, RewardQueueID = 0;
};

// What a page can ask of the centre's window

/// Puts out the red dot of an activity: `HideActivityTips{ActivityQueue::Sign}`.
struct HideActivityTips {
    int quesId = 0;
};
/// Lights or puts out the red dot of an activity.
struct SetActivityTips {
    int id = 0;  // of the queue
    bool flag = false;
};
/// Shows the bar along the upper edge, or hides it while a panel of a page is open.
struct TopShow {
    bool show = true;
};
/// Shows rewards that a request of the page's own has brought. `seen` is called when the player closes the panel.
struct ShowRewards {
    std::string title;
    std::vector<RewardEntry> rewards;
    std::function<void()> seen = [] {};
};
/// Shows what a reply has brought, under the name of an item. The page has applied it to the player's record itself.
struct ShowRewardInvitation {
    int nId = 0;  // the item
    Value reply = {};
};
/// The player has seen the reward of an invitation task, or claimed an item of that activity.
struct GetSuccess {};
/// Tells who has invited the player, in a banner over the window.
struct ShowInvitationName {
    std::string name;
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
