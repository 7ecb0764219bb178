#pragma once

#include "activity/ThresholdPage.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"

/// The page that shows the rewards for spent diamonds. They come by mail.
class actUseGoldController : public ThresholdPage {
public:
    actUseGoldController() : ThresholdPage(kLook) {}
    void onEnter() override {
        ThresholdPage::onEnter();
        listen<UpdateRoleInfo>([this] {
            const int now = PlayerM::getGold(), before = std::exchange(diamonds_, now);
            if (now < before) requestList();
        });
    }

private:
    static constexpr Look kLook{.request = msgid_P_OPUSEGOLDPAGE_REQ,
                                .list = "UseGoldList",
                                .time = "Label_Time",
                                .rows = "ScrollView_List",
                                .title = "Label_Title",
                                .progress = "Label_Progress",
                                .mask = "Image_Mask",
                                .rewards = "Panel_Reward"};

    void showAction(Node& row, const Threshold& threshold) override {
        row.get("Label_Cost").setVisible(!threshold.isClaimed());
    }

    int diamonds_ = PlayerM::getGold();
};
