#include "formation/UIPWRuneController.h"

#include "engine/Label.h"
#include "formation/RuneRequests.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "uikit/UICommModule.h"

void UIPWRuneController::onEnter() {
    const RuneM::Growth growth = RuneM::getunitRuneParam(rune_.id, rune_.level);
    const auto told = [](const char* what, const std::string& text) {
        return punctuated(getTips(what), ':') + " " + text;
    };
    UICommModule::put(get("Icon"), UICommModule::createImgByParams({.kind = RewardEntry::Rune, .id = rune_.id}));
    get<Label>("runeName").setText(RuneM::getName(rune_.id));
    get<Label>("cullLvLabel").setText(rune_.level == 0 ? "" : told("str_current_level", growth.hurtValueDsc));
    get<Label>("nextLvLabel").setText(told("str_next_level", growth.nextHurtValueDsc));
    get<Label>("consLable").setText(getTips("str_need_cost_point", {growth.upNeedRuneP}));
    onTap("cancelBtn", [this] { close(); });
    onTap("confirmBtn", [this] { RuneM::reqLevelUp(rune_.id); });
    listen<UpLvRune>([this] {
        GameGuideM::stepUpdate(GameGuideM::RuneA, 6);
        close();
    });
}
