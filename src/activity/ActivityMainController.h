#pragma once

#include "activity/ActivityMgr.h"
#include "activity/ActivityPages.h"
#include "player/RewardEntry.h"

#include <functional>
#include <string>
#include <vector>

class ActivityReward;

/// The activity centre: a flag for each activity that runs, and its page below. It claims the rewards for all pages.
///
/// The way of a claim: a page that has something to claim calls `openActivityReward`. The centre asks the server for
/// it, and after a good reply, in this order: it puts the activity's red dot out, shows the rewards, writes them into
/// the player's record, and posts OpenActivityReward_success. Until then the page shows the reward as it was. Each page
/// listens for the success from `onEnter` on, and takes only that of its own activity and item:
///
///     listen<OpenActivityReward_success>([this](const OpenActivityReward_success& claimed) {
///         if (claimed.RewardQueueID == ActivityQueue::Share) showClaimed(claimed.item);
///     });
///     onTap("btn_share", [] { ActivityMainController::openActivityReward(ActivityQueue::Share, kItem); });
class ActivityMainController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIActivitySystem", "res/asset/common/atlas/uiActivitySystem/uiActivitySystem.json", {.priority = 0, .z = 998}};

    /// Takes the page on which the window opens, from 0.
    explicit ActivityMainController(int curType = 0) : lastPage_(curType) {}
    void onAwake() override;
    void onEnter() override;

    // What the pages ask of the open window. While none is open, nothing happens.

    /// The player claims an item of an activity.
    static void openActivityReward(int queueId, int itemId);
    /// Shows and applies what the page's own request has brought for an item. No success is posted.
    static void openActivityReward(int queueId, int itemId, const Value& reply);
    /// Shows rewards that are applied to the player's record already. `seen` is called when he closes the panel.
    static void showRewards(const std::string& title, const std::vector<RewardEntry>& rewards,
                            std::function<void()> seen);
    /// Shows what a reply has brought, under the name of an item. The page has applied it to the player's record
    /// itself.
    static void showRewardInvitation(int itemId, const Value& reply);
    /// Lights or puts out the red dot of an activity.
    static void setActivityTips(int queueId, bool shines);
    /// Shows the bar along the upper edge, or hides it while a panel of a page is open.
    static void topShow(bool shown);
    /// Tells who has invited the player, in a banner over the window.
    static void showInvitationName(const std::string& name);

private:
    // The pages
    void build();
    std::vector<const ActivityPage*> listPages() const;
    void addPage(const ActivityPage& page);
    void select(int page);
    void showCurrent(int page);
    void refushGreenPoint();
    void showHiddenPoints();
    // Claims of rewards
    void onClaimed(const Reply& reply);
    void showGained(const Value& reply);

    int lastPage_;
    std::vector<const ActivityPage*> vActList_;
    ActivityReward* reward_ = nullptr;
    int rewardItem_ = 0, rewardSysId_ = 0;  // of the claim in progress
    Node* bar_ = nullptr;
};
