#include "activity/actCodeController.h"

#include "activity/ActivitySky.h"
#include "config/GlobalConfig.h"
#include "engine/EditBox.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/RewardEntry.h"
#include "uikit/UICommModule.h"

#include <algorithm>

namespace {

constexpr int kColumns = 4;

}  // namespace

void actCodeController::onEnter() {
    get<EditBox>("input_bg").setPlaceholder(getTips("input_active_code"));
    onTap("code_btn", [this] { redeem(); });
    onTap("Button_rewardClose", [this] { closeRewards(); });
    onTap("Button_CodeRewardClose", [this] { closeRewards(); });
    on(msgid_P_ACTIVATION_CODE_ACK, [this](const Reply& reply) { showRewards(reply); });
}

void actCodeController::redeem() {
    const std::string& code = get<EditBox>("input_bg").text();
    if (code.empty()) return;
    NetController::sendMsg(msgid_P_ACTIVATION_CODE_REQ, {{"Ext", 0},
                                                         {"AppId", config::APP_ID},
                                                         {"ServerId", LoginRequestM::getServerId()},
                                                         {"ActCode", code},
                                                         {"AccountId", std::max(LoginRequestM::getCountId(), 0)}});
}

/// The server tells the player's new totals by itself.
void actCodeController::showRewards(const Reply& reply) {
    if (!reply["EncLst"].isList()) return;
    UICommModule::putRewards(*this, get("ScrollView_CodeReward"), rewardsOf(reply["EncLst"]), kColumns);
    get("Panel_CodeReward").setVisible(true);
    get("input_bg").setEnabled(false);
}

void actCodeController::closeRewards() {
    get("Panel_CodeReward").setVisible(false);
    get("input_bg").setEnabled(true);
    NotificationCenter::postEvent(RewardSeen{});
}
