#include "activity/actRebateController.h"

#include "dialogs/UISystemTips.h"
#include "framework/functions.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"

namespace {

constexpr const char* kSound = "SFX_003";

}  // namespace

void actRebateController::onEnter() {
    ThresholdPage::onEnter();
    get<Label>("Label_des").setText(getTips("recharge_getlabel"));
    // The server tells by itself what the player owns now.
    on(msgid_P_REWARDRECHARGEREBATEITEM_ACK, [this](const Reply&) {
        UISystemTips::SystemTips("receive_success");
        setClaimed(asked_);
        NotificationCenter::postEvent(UpdateRoleInfo{});
    });
    listen<OnRechargeSuccess>([this] { requestList(); });
}

void actRebateController::showAction(Node& row, const Threshold& threshold) {
    Node &claim = row.get("Button_get"), &pay = row.get("Button_recharge");
    claim.setVisible(threshold.isReached() && !threshold.isClaimed());
    pay.setVisible(!threshold.isReached());
    onTap(pay, MenuM::buyMasory, kSound);
    onTap(
        claim,
        [this, id = threshold.ID] {
            asked_ = id;
            NetController::sendMsg(msgid_P_REWARDRECHARGEREBATEITEM_REQ, {{"Ext", 0}, {"ID", id}});
        },
        kSound);
}
