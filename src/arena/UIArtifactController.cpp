#include "arena/UIArtifactController.h"

#include "arena/ArtifactM.h"
#include "battle/BattleM.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "uikit/Portrait.h"

namespace {

constexpr float kButtonRoom = 90;

}  // namespace

void UIArtifactController::onEnter() {
    const ArtifactM::Holder& holder = ArtifactM::getHolder();
    const bool held = holder.type == ArtifactM::SomebodyElse;
    onBack("Outside", [this] { close(); });
    if (!held) {  // nothing stands where the button would be
        Node& window = get("imgArtifactBg");
        window.setSize(window.size().width, window.size().height - kButtonRoom);
        get("Content").setY(get("Content").position().y - kButtonRoom);
    }
    get("ImageView_Hold_bg").setVisible(holder.type == ArtifactM::Nobody);
    get("ImageView_beholder_bg").setVisible(held);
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
    get("Protected").setVisible(holder.type != ArtifactM::Nobody && holder.protection.running());
    get<Button>("OutTimeBtnGet").setBright(!holder.protection.running());
    get<Label>("NoArtTime").setText(holder.type == ArtifactM::SomebodyElse ? left : "");
    get<Label>("OutTimeLebTime").setText(holder.type == ArtifactM::ThePlayer ? left : "");
}

void UIArtifactController::Snatch() {
    on(msgid_P_ROBARTIF_ACK, BattleM::begin);
    BattleM::request(msgid_P_ROBARTIF_REQ, Value::object({}));
}
