#include "arena/ArenaRest.h"

#include "arena/ArenaM.h"
#include "arena/ArenaPurchase.h"
#include "arena/ArenaRules.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <algorithm>

namespace {

/// The running second isn't shown, and costs nothing.
int shownSeconds() {
    return std::max(ArenaM::getCD() - 1, 0);
}

}  // namespace

void ArenaRest::onEnter() {
    onTap("Button_des", [this] { askToClear(); });
    for (const int message : {msgid_P_OPENRACE_ACK, msgid_P_CLR_RACE_CD_ACK})
        listen(message, [this] { RefreshTime(); });
    every(1, [this] { RefreshTime(); });
}

void ArenaRest::onExit() {
    closeQuestion();
}

void ArenaRest::RefreshTime() {
    const bool rests = ArenaM::getCD() > 0;
    if (rests != get("Cooling").visible()) changed_(rests);
    get("Cooling").setVisible(rests);
    for (const char* part : {"Ready", "Button_refreshCha"}) get(part).setVisible(!rests);
    if (!rests) return closeQuestion();
    get<Label>("Label_Time").setText(formatTime_M_S(shownSeconds()) + getTips("arenarefreshafter"));
    get<Button>("Button_des").setBright(ArenaM::getChaAmount() > 0 || ArenaM::getCanBuyNum() > 0);
    get<Label>("Label_fee").setText(ArenaM::getGoldByTime(shownSeconds()).value_or(0));
}

/// Without a fight left today, the end of the rest would bring nothing. Offers more fights first, if there are any.
void ArenaRest::askToClear() {
    if (ArenaM::getChaAmount() == 0) {
        if (ArenaM::getCanBuyNum() > 0) return offerAttempts(*this);
        return whenNoneLeft(*this, [] { UISystemTips::SystemTips("canbuyamountnoen"); });
    }
    const std::optional<int> price = ArenaM::getGoldByTime(shownSeconds());
    if (!price) return;
    question_ = UISystemTips::SystemDlg(getTips("cleantimeneed") + std::to_string(*price) + getTips("iscleannow"),
                                        [](bool ok) {
                                            if (ok) NetController::sendMsg(msgid_P_CLR_RACE_CD_REQ);
                                        },
                                        {.buttons = UISystemTips::OkCancel});
}

void ArenaRest::closeQuestion() {
    if (question_) UISystemTips::closeDlg(std::exchange(question_, 0));
}
