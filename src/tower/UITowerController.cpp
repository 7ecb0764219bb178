#include "tower/UITowerController.h"

#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "engine/Label.h"
#include "formation/EmbattleM.h"
#include "framework/Audio.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "tower/TowerChest.h"
#include "tower/TowerFight.h"
#include "tower/TowerFloors.h"
#include "tower/TowerM.h"
#include "tower/TowerSky.h"
#include "tower/TowerTriumph.h"

namespace {

constexpr int kVipRule = 9;  // the line of the rules that speaks of VIP levels

/// Asks the player something. A yes sends the request, if the screen is still open then.
void ask(Behavior& screen, const std::string& question, int request) {
    const auto answer = [open = Ref<Behavior>(screen), request](bool yes) {
        if (yes && open) NetController::sendMsg(request);
    };
    UISystemTips::SystemDlg(question, answer, {.buttons = UISystemTips::OkCancel});
}

}  // namespace

void UITowerController::onAwake() {
    TowerM::registerMsg(*this);
    addComponent<TowerSky>(root());
    floors_ = addComponent<TowerFloors>(root(), [this] { pressFloor(); });
    fight_ = addComponent<TowerFight>(root());
    triumph_ = addComponent<TowerTriumph>(root());
    addComponent<TowerChest>(root(), [this] { floors_->openBoxOver(); });
    GameGuideM::stepUpdate("Tower");
}

void UITowerController::onEnter() {
    EmbattleM::setHeroType(*this, EmbType::Tower);
    setLanguage();
    wireButtons();
    listen(msgid_P_OPTOWER_ACK, [this] { showFloors(); });
    listen(msgid_P_OPRESETTOWER_ACK, [this] { askReset(); });
    listen(msgid_P_RESETTOWER_ACK, [this] { onReset(); });
    listen(msgid_P_BUYRESET_TIPS_ACK, [this] { ShowBuyNum(); });
    listen(msgid_P_BUYRESET_ACK, [this] { updateResetNum(); });
    keepFresh([] { NetController::sendMsg(msgid_P_OPTOWER_REQ); });
}

void UITowerController::setLanguage() {
    const std::pair<const char*, const char*> captions[] = {{"Label_CurrentFloorTip", "towercurfloor"},
                                                            {"Label_ResetNumTitle", "str_last_times"}};
    for (const auto& [label, key] : captions) get<Label>(label).setText(punctuated(getTips(key), ':'));
    get<Label>("Label_ResetNumTipFist").setText(getTips("towertoday"));
    get<Label>("Label_MaxFloorTip").setText(getTips("towermax"));
    get<Label>("Label_MaxFloor").setText(TowerM::getMaxTowerNum());
    get<Label>("Label_MaxFloorTip_1").setText(getTips("towerfloor"));
    get<Label>("Label_look_titlerule").setText(getTips("towerruletitle"));
    if (!GameM::isUsedVip())
        get<Label>(fmt::format("Label_look_{}", kVipRule)).setText("3: " + getTips("free_to_refush"));
}

void UITowerController::wireButtons() {
    onTap("Button_Close", [this] { leave(); });
    onTap("Button_ResetFloor", [this] {
        if (!floors_->falling()) NetController::sendMsg(msgid_P_OPRESETTOWER_REQ);
    });
    onTap("Button_AddReset", [] { NetController::sendMsg(msgid_P_BUYRESET_TIPS_REQ); });
    onTap("Button_look", [this] { showRule(true); });
    onBack("Button_LookClose", [this] { showRule(false); });
}

/// The city marks the tower when something waits there, which may have changed.
void UITowerController::leave() {
    close();
    NetController::sendMsg(msgid_P_TOCLIMB_PROMPT_REQ, {{"Ext", 0}}, false);
    MenuM::goBack(kScreen.name);
}

void UITowerController::pressFloor() {
    if (TowerM::getTopFloorWin()) return UISystemTips::SystemTips("towermaxfloorgeted");
    GameGuideM::stepUpdate("TowerFloor");
    fight_->show();
}

void UITowerController::showFloors() {
    floors_->setFloorNum(TowerM::getCurFloor());
    fight_->renew();
    triumph_->show(TowerM::getTopFloorWin());
    updateResetNum();
}

void UITowerController::updateResetNum() {
    get<Label>("Label_ResetNum").setText(TowerM::getResetNum());
    get<Button>("Button_ResetFloor").setBright(TowerM::getResetNum() > 0);  // a tap tells why it is grey
}

void UITowerController::askReset() {
    const int price = TowerM::getGoldReset();
    const std::string question = price == 0 ? getTips("refush_tower") : getTips("refush_need_gold", {price});
    ask(*this, punctuated(question, '?'), msgid_P_RESETTOWER_REQ);
}

void UITowerController::onReset() {
    Audio::playSound("SFX_006");
    triumph_->show(false);
    updateResetNum();
    floors_->removeAllFloor();
}

void UITowerController::ShowBuyNum() {
    const std::optional<int> price = TowerM::getBuyNumMoney();
    if (!price) return;
    ask(*this, punctuated(getTips(*price == 0 ? "sure_to_buy" : "buy_need_gold"), '?'), msgid_P_BUYRESET_REQ);
}

void UITowerController::showRule(bool shown) {
    get("Panel_look").setVisible(shown);
}
