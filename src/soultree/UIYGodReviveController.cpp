#include "soultree/UIYGodReviveController.h"

#include "battle/BattleM.h"
#include "dialogs/UISystemTips.h"
#include "effects/cae.h"
#include "engine/CheckBox.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "soultree/YGodM.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kMostRevivals = 3;
constexpr const char* kBoosts[] = {"hp", "atk", "p_def", "m_def"};  // prompts, in the order of their numbers
constexpr Vec2 kTitle{480, 498};
constexpr float kTitleSpeed = 0.7f;

}  // namespace

bool UIYGodReviveController::offer() {
    if (YGodM::revivedCnt() >= kMostRevivals) return false;
    return SceneM::openAnew<UIYGodReviveController>() != nullptr;
}

void UIYGodReviveController::onEnter() {
    get<Label>("Label_Desc").setText(getTips("ygod_revive_tip"));
    for (int i = 1; i <= static_cast<int>(std::size(kBoosts)); ++i)
        onTap(get(fmt::format("Image_Attr{}", i)), [this, i] { onCheck(i); });
    onCheck(currCheck_);
    showOffer();
    onTap(
        "Button_Revive", [this] { revive(); }, "SFX_003");
    onBack("Button_Close", [this] { leave(); });
    cae::BattleLose2({.node = root(), .pos = kTitle}).setSpeed(kTitleSpeed);
    listen<AskAgain>([] { NetController::sendMsg(msgid_P_OPYGOD_REQ); });  // the lost fight has told all that is shown
    listen(msgid_P_OPYGOD_ACK, [this] { renew(); });
    listen<UpdateRoleInfo>([this] { showPrice(); });  // the player may be able to pay now
}

void UIYGodReviveController::showOffer() {
    offered_ = YGodM::revivedCnt();
    const Value& row = YGodM::getReviveProp(offered_ + 1);
    for (int i = 1; i <= static_cast<int>(std::size(kBoosts)); ++i)
        get(fmt::format("Image_Attr{}", i))
            .get<Label>("Label")
            .setText(fmt::format("{} +{}%", getTips(kBoosts[i - 1]), row["HP"].integer()));
    showPrice();
}

void UIYGodReviveController::showPrice() {
    const int price = YGodM::getReviveProp(offered_ + 1)["NeedGold"].integer();
    UICommModule::showPrice(get("Price"), RewardEntry::Diamonds, price, PlayerM::getGold() >= price);
}

/// The team may have been revived and have fought, although the answer got lost.
void UIYGodReviveController::renew() {
    const bool won = YGodM::getYGodIf().MIdx == 0;
    if (won)
        UISystemTips::SystemTips("ygod_won_unseen");
    else if (YGodM::revivedCnt() > offered_)
        UISystemTips::SystemTips("ygod_lost_unseen");
    won || YGodM::revivedCnt() >= kMostRevivals ? leave() : showOffer();
}

void UIYGodReviveController::onCheck(int boost) {
    currCheck_ = boost;
    for (int i = 1; i <= static_cast<int>(std::size(kBoosts)); ++i) {
        Node& panel = get(fmt::format("Image_Attr{}", i));
        panel.get<CheckBox>("CheckBox").setSelected(i == boost);
        panel.get("Chosen").setVisible(i == boost);
    }
}

void UIYGodReviveController::revive() {
    const YIf& tree = YGodM::getYGodIf();
    if (tree.MIdx > 0) return YGodM::fight(currCheck_);
    if (tree.RefreshNum == 0) UISystemTips::SystemTips("refush_over_buy");
}

void UIYGodReviveController::leave() {
    close();
    NotificationCenter::postEvent(ExitCallBack{});
}
