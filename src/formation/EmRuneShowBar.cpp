#include "formation/EmRuneShowBar.h"

#include "catalogue/RuneM.h"
#include "engine/ListView.h"
#include "formation/DMEmbattle.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

void EmRuneShowBar::upDateRune() {
    get<ListView>("RunesListView").fill(DMEmbattle::kRuneSlots, [this](Node& cell, int index) {
        showSlot(cell, index + 1);
    });
}

void EmRuneShowBar::showSlot(Node& cell, int slot) {
    const std::vector<RuneRecord>& runes = DMEmbattle::getRunes();
    const RuneM::SlotState state = RuneM::JudgeUnlock(slot);
    Node& icon = cell.get("EmSkillIcon");
    Label &level = cell.get<Label>("EmSkillLevLabel"), &name = cell.get<Label>("EmSkillNameLabel");
    if (!state.open) {
        UICommModule::put(icon, UICommModule::createImgByParams({.kind = RewardEntry::Locked, .count = state.level}));
        level.setText(getTips("lock"));
        level.setColor(ccs::kLack);
    } else if (slot <= static_cast<int>(runes.size())) {
        const RuneRecord& rune = runes[static_cast<std::size_t>(slot) - 1];
        UICommModule::put(icon, UICommModule::createImgByParams({.kind = RewardEntry::Rune, .id = rune.id}));
        level.setText(fmt::format("LV: {}", rune.level));
        name.setText(RuneM::getName(rune.id));
        UICommModule::explainRune(*this, icon, rune.id, rune.level);
    } else {
        UICommModule::put(icon, UICommModule::createImgByParams({}));
        level.setText(getTips("click_and_set"));
        level.setColor(ccs::kGain);
        onTap(cell, [this] { NetController::sendMsg(requestsOf(type_).runeEdit, Value::object({})); });
    }
}
