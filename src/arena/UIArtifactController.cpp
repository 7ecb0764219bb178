#include "arena/UIArtifactController.h"

#include "arena/ArtifactM.h"
#include "arena/Portrait.h"
#include "battle/BattleM.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "messages/MsgID.h"

void UIArtifactController::onEnter() {
    const ArtifactM::Holder& holder = ArtifactM::getHolder();
    const bool held = holder.type == ArtifactM::SomebodyElse;
    onBack("Outside", [this] { close(); });
    get("ImageView_Hold_bg").setVisible(holder.type == ArtifactM::Nobody);
    get("ImageView_beholder_bg").setVisible(held);
    get("Protected").setVisible(holder.type != ArtifactM::Nobody);
    get("OutTimeBtnGet").setVisible(held);
    get<Label>("OutTimeName").setText(held ? holder.name : "");
    if (held) showPortrait(get<Panel>("Head"), holder.hero);
    onTap("OutTimeBtnGet", [this] { Snatch(); });
    every(1, [this] { showTime(); });
    showTime();
}

void UIArtifactController::showTime() {
    const ArtifactM::Holder& holder = ArtifactM::getHolder();
    const std::string left = formatTime_H_M_S(holder.protection.left());
    get<Label>("NoArtTime").setText(holder.type == ArtifactM::SomebodyElse ? left : "");
    get<Label>("OutTimeLebTime").setText(holder.type == ArtifactM::ThePlayer ? left : "");
}

void UIArtifactController::Snatch() {
    on(msgid_P_ROBARTIF_ACK, BattleM::begin);
    BattleM::request(msgid_P_ROBARTIF_REQ, Value::object({}));
}
