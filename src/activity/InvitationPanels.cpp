#include "activity/InvitationPanels.h"

#include "activity/ActivityMainController.h"
#include "activity/DMActInvitation.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Device.h"
#include "engine/EditBox.h"
#include "engine/ListView.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "player/RewardEntry.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kGap = 6;  // between a name and the level behind it

}  // namespace

bool InvitationPanel::isAnyOpen() {
    return SceneM::isOpen<actInCode>() || SceneM::isOpen<actFriendCode>() || SceneM::isOpen<actInvited>();
}

void InvitationPanel::closeAll() {
    SceneM::close<actInCode>();
    SceneM::close<actFriendCode>();
    SceneM::close<actInvited>();
}

void InvitationPanel::onEnter() {
    ActivityMainController::topShow(false);
    fill();
}

void InvitationPanel::onExit() {
    ActivityMainController::topShow(true);
}

void actFriendCode::fill() {
    get<Label>("Label_copyTitle").setText(getTips("friendincode"));
    get<Label>("Code").setText(DMActInvitation::getCode());
    onTap("Panel_copyBg", [this] { close(); });
    onTap("Button_copy", [this] {
        device::copy(DMActInvitation::getCode());
        UISystemTips::SystemTips("invitationcop");
        close();
    });
}

void actInCode::fill() {
    get<Label>("Label_InCodeTitle").setText(getTips("pleaseincode"));
    auto& code = get<EditBox>("InCode");
    code.setPlaceholder(getTips("pleaseincode"));
    code.onChange(*this, [this](const std::string&) { checkInCode(); });
    checkInCode();
    onTap("Panel_InCodeBg", [this] { close(); });
    onTap("Button_Cancel", [this] { close(); });
    onTap("Button_OK", [this, &code] {
        DMActInvitation::sendCode(code.text());
        close();
    });
}

/// Without a text there is nothing to send.
void actInCode::checkInCode() {
    get<Button>("Button_OK").setEnabled(!get<EditBox>("InCode").text().empty());
}

void actInvited::fill() {
    onTap("Button_Close", [this] { close(); });
    get("Nobody").setVisible(DMActInvitation::getInvited().empty());
    get<ListView>("ScrollView_invitationed")
        .fill(DMActInvitation::getInvited(), [](Node& row, const InvitedPlayer& player) {
            UICommModule::put(row.get("Head"), UICommModule::createImgByParams(
                                                   {.kind = RewardEntry::Hero, .count = 0, .id = player.mhero}));
            UICommModule::showVip(row.get("Vip"), player.vipLevel, true);
            Label &name = row.get<Label>("Label_heroname"), &level = row.get<Label>("Label_lv");
            name.setText(player.dspName);
            level.setText(fmt::format("(Lv {})", player.level));
            level.setX(name.position().x + name.size().width + kGap);
            row.get<Label>("Label_servergroup").setText(player.channelName);
            row.get<Label>("Label_servername").setText(player.serverName);
        });
}
