#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"

#include <vector>

/// The gift for a player's first purchase. It leads to the diamond garden, and hands the gift out after the purchase.
class UIFristRechargeController : public Behavior {
public:
    static constexpr UIScreen kScreen{"UIFristRecharge", "res/asset/common/atlas/recharge/Recharge_1.json"};

    void onEnter() override;

private:
    void onState(const Reply& reply);
    void onClaimed(const Reply& reply);
    void showState(int state);
    void createIcon(const std::vector<RewardEntry>& rewards);
    void showRewardView();
    void showHeroes(Value::List heroes, std::vector<RewardEntry> others);

    int line_ = 0;  // of the task whose reward this is
    std::vector<RewardEntry> rewards_;
};
