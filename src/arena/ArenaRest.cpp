#include "arena/ArenaRest.h"

#include "arena/ArenaM.h"
#include "arena/ArenaRules.h"
#include "dialogs/UISystemTips.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

void ArenaRest::onEnter() {
    onTap("Button_des", [this] { askToClear(); });
    listen(msgid_P_OPENRACE_ACK, [this] { RefreshTime(1); });
    listen(msgid_P_CLR_RACE_CD_ACK, [this] { RefreshTime(0); });
    every(1, [this](double passed) { RefreshTime(static_cast<int>(passed)); });
}

void ArenaRest::onExit() {
    closeQuestion();
}

/// Lets so many seconds of the rest pass, and shows what is left.
void ArenaRest::RefreshTime(int seconds) {
    const bool rests = ArenaM::getCD() > 0;
    if (rests) ArenaM::setCD(ArenaM::getCD() - seconds);
    if (rests != get("Cooling").visible()) changed_(rests);
    get("Cooling").setVisible(rests);
    get("Button_refreshCha").setVisible(!rests);
    if (!rests) return closeQuestion();
    get<Label>("Label_Time").setText(formatTime_M_S(ArenaM::getCD()) + getTips("arenarefreshafter"));
    get<Label>("Label_fee").setText(ArenaM::getGoldByTime(ArenaM::getCD()).value_or(0));
}

void ArenaRest::askToClear() {
    const std::optional<int> price = ArenaM::getGoldByTime(ArenaM::getCD());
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
