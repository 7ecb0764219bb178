#pragma once

#include "framework/Behavior.h"
#include "recharge/RechargM.h"

#include <optional>
#include <vector>

/// The diamond garden, where players buy diamonds and time cards for real money, and see how far the next VIP level is.
class UIRechargeController2 : public Behavior {
public:
    static constexpr UIScreen kScreen{
        "UIRecharge2", "res/asset/common/atlas/vip/VIP3_1.json", {.touch = true, .priority = -1, .z = 999}};

    /// Opens the screen over any other, in the place of one that is open already. While nothing can be bought, it tells
    /// the player so instead.
    static bool openAnew();

    void onEnter() override;

private:
    void openPanelReq();
    void onVip(const Reply& reply);
    void updateViewPanel(int paid);
    void requestList();
    std::vector<VipGood> checkList(const std::vector<VipGood>& goods) const;
    void showWhyEmpty(bool isComing);
    void initItemPanel(const std::vector<VipGood>& goods);
    void showVipPriPanel(int level);

    std::optional<int> level_;  // unknown until the server has told it
    Value shownCards_;          // the switches of the last reply, by their names
    Handle listing_;
};
