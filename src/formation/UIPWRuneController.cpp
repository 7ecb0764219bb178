#include "formation/UIPWRuneController.h"

#include "engine/Label.h"
#include "formation/RuneRequests.h"
#include "framework/functions.h"
#include "network/ResumedEvent.h"
#include "uikit/UICommModule.h"

namespace {

constexpr float kUp = 10;  // how far the next level's line goes into the room of a level that isn't there

}  // namespace

void UIPWRuneController::onEnter() {
    const RuneM::Growth growth = RuneM::getunitRuneParam(rune_.id, rune_.level);
    const auto told = [](const char* what, const std::string& text) {
        return punctuated(getTips(what), ':') + " " + text;
    };
    UICommModule::put(get("Icon"), UICommModule::createImgByParams({.kind = RewardEntry::Rune, .id = rune_.id}));
    get<Label>("runeName").setText(RuneM::getName(rune_.id));
    Label &now = get<Label>("cullLvLabel"), &next = get<Label>("nextLvLabel");
    now.setText(told("str_current_level", growth.hurtValueDsc));
    next.setText(told("str_next_level", growth.nextHurtValueDsc));
    if (rune_.level == 0) {
        now.setVisible(false);
        next.setY(next.position().y + kUp);
    }
    get<Label>("consLable").setText(getTips("str_need_cost_point", {growth.upNeedRuneP}));
    onTap("cancelBtn", [this] { close(); });
    onTap("confirmBtn", [this] { RuneM::reqLevelUp(rune_.id); });
    // When the answer gets lost with the connection, the rune may have risen all the same.
    listen<ResumedEvent>([this] { close(); });
    listen<UpLvRune>([this] { close(); });
}
