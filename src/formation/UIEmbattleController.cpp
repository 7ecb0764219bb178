#include "formation/UIEmbattleController.h"

#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/Digits.h"
#include "formation/DMEmbattle.h"
#include "formation/EmRuneShowBar.h"
#include "formation/EmUnitHeroShowBar.h"
#include "formation/EmbConfigurationBar.h"
#include "formation/EmbattleM.h"
#include "formation/RuneRequests.h"
#include "formation/UIEmbSelController.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "network/NetController.h"
#include "uikit/MarkM.h"
#include "uikit/UITopPanel.h"

namespace {

constexpr Vec2 kTipPlace{224, 74};  // on the button that chooses heroes

}  // namespace

void UIEmbattleController::onEnter() {
    hero_ = addComponent<EmUnitHeroShowBar>(root());
    runes_ = addComponent<EmRuneShowBar>(root(), type_);
    places_ = addComponent<EmbConfigurationBar>(root(), [this](int place) {
        switchInfoBar(InfoBar::Skills);
        hero_->upDateAttribute(place);
    });
    UITopPanel::addTopPanel(
        *this,
        [] {
            DMEmbattle::closeWithSendMsg(DMEmbattle::Plane::Formation);
            GameGuideM::stepUpdate("LeaveFormation");
        },
        UITopPanel::BackOnly);
    showLock("RunEconfigBtn", buildId::RUNE_LOADOUT);
    showLock("RuneTreeBtn", buildId::RUNE_TREE);
    onTap("SeleBtn", [this] {
        if (!isLoaded_) return;
        SceneM::open<UIEmbSelController>(type_);
    });
    onTap("RunEconfigBtn", [this] { NetController::sendMsg(requestsOf(type_).runeEdit, Value::object({})); });
    onTap("RuneTreeBtn", [] { RuneM::reqTree(); });

    listen<EmbUpdatePanel>([this] {
        isLoaded_ = true;
        upDateLineup();
        showRunes();
    });
    listen<UpDateLineup>([this] { upDateLineup(); });
    listen<EmbClosePlane>([this] { close(); });
    listen<UpDateEnRuneBtn>([this](const UpDateEnRuneBtn& changed) {
        if (changed.type != type_) return;  // the rune trees lead to the runes of the normal line-up
        if (changed.RuneLst) DMEmbattle::setRunes(*changed.RuneLst);
        showRunes();
        if (changed.PlayerPower) showPower(*changed.PlayerPower);
    });
    listen<UpLvRune>([] { DMEmbattle::renewRunes(); });
    listen<ResetRune>([] { DMEmbattle::renewRunes(); });
    listen<OnTipNtfEmbattle>([this] { showTip(); });
    // Once the heroes are here, the player places them, and no answer may undo that.
    listen<AskAgain>([this] {
        if (!isLoaded_) DMEmbattle::open(type_);
    });
    showTip();
    DMEmbattle::open(type_);
}

void UIEmbattleController::switchInfoBar(InfoBar bar) {
    get("EmAttributePlane").setVisible(bar == InfoBar::Skills);
    get("EmRunesPanel").setVisible(bar == InfoBar::Runes);
}

void UIEmbattleController::showLock(const char* button, int building) {
    Node& lock = get(button).get("LockBtn");
    const int opensAt = MainCityM::getBuildingOpenLevel(building);
    const std::string name = get<Button>(button).caption().text();
    lock.setVisible(!MainCityM::buildingIsOpen(building));
    lock.get<Label>("What").setText(name);
    lock.get<Digits>("Level").setText(std::to_string(opensAt));
    onTap(lock, [name, opensAt] {
        UISystemTips::SystemTips(captioned(name, getTips("when_arrive_level_will_open", {opensAt})));
    });
}

void UIEmbattleController::showTip() {
    Node& button = get("SeleBtn");
    if (type_ == EmbType::Normal && GameM::getIsTipsInfo(GameM::Embattle))
        MarkM::addExclamation(button, kTipPlace);
    else
        MarkM::clearExclamation(button);
}

void UIEmbattleController::upDateLineup() {
    places_->upDateLineup();
    showPower(DMEmbattle::calculatePower());
    selectedHero();
}

void UIEmbattleController::selectedHero() {
    for (int place = 1; place <= DMEmbattle::kPlaces; ++place) {
        if (!DMEmbattle::getHeroByPos(place)) continue;
        places_->changeWithImgLight(place);
        hero_->upDateAttribute(place);
        return switchInfoBar(InfoBar::Skills);
    }
    places_->changeWithImgLight(0);
}

void UIEmbattleController::showRunes() {
    const std::vector<RuneRecord>& runes = DMEmbattle::getRunes();
    for (int slot = 1; slot <= DMEmbattle::kRuneSlots; ++slot) {
        const RuneM::SlotState state = RuneM::JudgeUnlock(slot);
        const auto index = static_cast<std::size_t>(slot) - 1;
        Node& cell = get("EmRunePanel").get(fmt::format("Slot{}", slot));
        cell.get<Sprite>("Rune").setPicture(!state.open            ? res::common("comm_runeLock")
                                            : index < runes.size() ? ResM::getRuneIconPath(runes[index].id)
                                                                   : res::common("comm_runeEmpty"));
        cell.get<Digits>("Level").setText(state.open ? "" : std::to_string(state.level));
        onTap(cell, [this] { switchInfoBar(InfoBar::Runes); });
    }
    runes_->upDateRune();
    showPower(DMEmbattle::calculatePower());
}

void UIEmbattleController::showPower(int power) {
    get<Label>("EmAttackLabel").setText(fmt::format("{} {}", punctuated(getTips("fighting_value"), ':'), power));
}
