#include "campaign/UIShContentController.h"

#include "campaign/JourneyM.h"
#include "campaign/ShContentLayout.h"
#include "dialogs/UISystemTips.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "player/PlayerM.h"
#include "uikit/PopWinM.h"
#include "uikit/UITopPanel.h"

namespace {

bool attemptsUsed() {
    const WonStronghold* won = JourneyM::journey().won(JourneyM::shown());
    return won && won->canChalNum == 0;
}

void onBuyTimesTouch() {
    PopWinM::open(PopWinM::BuyTimes, {.ID = JourneyM::shownIdx().value});
}
void onBuyPhy() {
    PopWinM::open(PopWinM::BuyStrength, {.info = getTips("not_enough_phy")});
}

}  // namespace

void UIShContentController::onAwake() {
    const auto* details = addComponent<ShContentLayout>(root());
    onTap("GoToBtn2", [this] {
        if (judgmentAvailable(1)) JourneyM::fight(JourneyM::shownIdx());
    });
    onTap("FunctionBtn1", [this, details] { sweep(details->uselChalNum()); });
    onTap("FunctionBtn2", [this] { sweep(1); });
    onTap("FunctionBtn3", [this] { offerAttempts(); });
    listen<AskAgain>(JourneyM::refresh);  // the answer that tells of the stronghold was here before the screen
    listen<OnBuyTimesTouch>(onBuyTimesTouch);
    listen<OnBuyPhy>(onBuyPhy);

    // The way back leads to the map, and not to the screen from which the player came to the campaign.
    const TopBar bar = UITopPanel::addTopPanel(*this);
    bar.back.setVisible(false);
    onBack("GoBackBtn", JourneyM::showPlane);
}

/// Another day brings attempts for nothing, so the server is asked once more before any are sold.
void UIShContentController::offerAttempts() {
    once(msgid_P_OPINSTAB_ACK, [] {
        if (attemptsUsed()) onBuyTimesTouch();
    });
    JourneyM::refresh();
}

bool UIShContentController::judgmentAvailable(int times) {
    const Value& row = JourneyM::journey().row(JourneyM::shown());
    if (const int level = row["EnterLevel"].integer(); PlayerM::getPlayLevel() < level) {
        const std::string wall = joined(getTips("need_level_into", {level}), '.', getTips("every_fight_teaches"));
        UISystemTips::SystemDlg(punctuated(wall, '.'));
        return false;
    }
    if (attemptsUsed()) {
        offerAttempts();
        return false;
    }
    if (PlayerM::getCurPhyStrength() < row["CostPhyStrength"].integer() * times) {
        onBuyPhy();
        return false;
    }
    return true;
}

void UIShContentController::sweep(int times) {
    if (judgmentAvailable(times)) JourneyM::sweep(JourneyM::shownIdx(), times);
}
