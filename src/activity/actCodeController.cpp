#include "activity/actCodeController.h"

#include "activity/ActivityMainController.h"
#include "config/GlobalConfig.h"
#include "engine/Button.h"
#include "engine/EditBox.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/SendButton.h"

#include <algorithm>

void actCodeController::onEnter() {
    get<EditBox>("input_bg").setPlaceholder(getTips("input_active_code"));
    onTap("code_btn", [this] { redeem(); });
    greyWithoutText(*this, get<Button>("code_btn"), get<EditBox>("input_bg"));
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
    auto& box = get<EditBox>("input_bg");
    box.setEnabled(false);
    ActivityMainController::showRewards(getTips("gift"), rewardsOf(reply["EncLst"]), [box = Ref<EditBox>(box)] {
        if (box) box->setEnabled(true);
    });
}
