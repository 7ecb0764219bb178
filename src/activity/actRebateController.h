#pragma once

#include "activity/ThresholdPage.h"
#include "messages/MsgID.h"

/// The page on which the player claims rewards for what he has paid.
class actRebateController : public ThresholdPage {
public:
    actRebateController() : ThresholdPage(kLook) {}
    void onEnter() override;

private:
    static constexpr Look kLook{.request = msgid_P_OPRECHARGEREBATEPAGE_REQ,
                                .list = "RechargeRebateList",
                                .time = "Label_time",
                                .rows = "ScrollView_list",
                                .title = "Label_item",
                                .progress = "Label_current",
                                .mask = "Image_mask",
                                .rewards = "Panel_reward"};
    void showAction(Node& row, const Threshold& threshold) override;

    int asked_ = 0;  // the `ID` of the reward that was asked for last
};
