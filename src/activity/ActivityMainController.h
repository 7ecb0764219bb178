#pragma once

#include "activity/ActivityMgr.h"
#include "activity/ActivityPages.h"

#include <vector>

class ActivityReward;

/// The activity centre: a flag for each activity that runs, and its page below. It claims the rewards for all pages.
class ActivityMainController : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIActivitySystem", "res/asset/common/atlas/uiActivitySystem/uiActivitySystem.json", {.priority = 0, .z = 998}};

    /// Takes the page on which the window opens, from 0.
    explicit ActivityMainController(int curType = 0) : lastPage_(curType) {}
    /// Loads the large pictures of all pages in the background, so that the window opens at once.
    static void readAhead(Owner& scene);
    void onAwake() override;
    void onEnter() override;

private:
    void hearPages();
    // The pages
    void build();
    std::vector<const ActivityPage*> listPages() const;
    void addPage(const ActivityPage& page);
    void select(int page);
    void showCurrent(int page);
    void refushGreenPoint();
    // Claims of rewards
    void claim(const OpenActivityReward& wanted);
    void onClaimed(const Reply& reply);
    void showGained(const Value& reply);
    void showBanner(const std::string& name);

    int lastPage_;
    std::vector<const ActivityPage*> vActList_;
    ActivityReward* reward_ = nullptr;
    int rewardItem_ = 0, rewardSysId_ = 0;  // of the claim in progress
    Node* bar_ = nullptr;
};
