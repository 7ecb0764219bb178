#include "formation/UIRunSelController.h"

#include "catalogue/RuneM.h"
#include "engine/ListView.h"
#include "formation/RuneRequests.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "uikit/UICommModule.h"
#include "uikit/UITopPanel.h"

namespace {

enum RuneType { All, Attack, Defence, Assist };
constexpr RuneType kTabs[] = {All, Attack, Defence, Assist};

}  // namespace

void UIRunSelController::onEnter() {
    listen<GuideEnded>([this] { runeListTouchEnabled(true); });
    const TopBar bar = UITopPanel::addTopPanel(*this, {}, UITopPanel::BackOnly);
    onTap(
        bar.back,
        [] {
            if (!DMRune::reqPlayerRunesSet()) closePanel();
        },
        "SFX_003");
    onTap("ruenTreeBtn", [] {
        RuneM::reqTree();
        if (!DMRune::reqPlayerRunesSet()) closePanel();
    });
    get<Label>("runeExplain").setText(getTips("str_current_config"));
    upDateRuneConfigBar();
    tabs_.connect(*this, {"AllBtn", "DpsBtn", "DefenseBtn", "AuxiliaryBtn"}, [this](int tab) { screening(tab); });
    tabs_.choose(0);
}

void UIRunSelController::closePanel() {
    SceneM::close<UIRunSelController>();
    GameGuideM::stepUpdate("LeaveRunes");
}

void UIRunSelController::runeListTouchEnabled(bool enabled) {
    get<ListView>("runeScrollView").setTouchable(enabled);
}

void UIRunSelController::screening(int tab) {
    std::vector<RuneRecord> shown;
    for (const RuneRecord& rune : DMRune::getRunes()) {
        const int type = RuneM::getDB(rune.id)["RuneType"].integer();
        if (rune.level > 0 && (kTabs[tab] == All ? type >= Attack && type <= Assist : type == kTabs[tab]))
            shown.push_back(rune);
    }
    auto& list = get<ListView>("runeScrollView");
    list.fill(shown, [this](Node& cell, const RuneRecord& rune) { showRune(cell, rune); });
    list.setOffset({});
}

void UIRunSelController::showRune(Node& cell, const RuneRecord& rune) {
    cell.setName(fmt::format("Rune{}", rune.id));
    UICommModule::put(cell.get("Icon"), UICommModule::createImgByParams({.kind = RewardEntry::Rune, .id = rune.id}));
    cell.get<Label>("Name").setText(RuneM::getName(rune.id));
    cell.get<Label>("Level").setText(fmt::format("LV: {}", rune.level));
    showChosen(cell, rune.id);
    onTap(cell, [this, id = rune.id] { touchRune(id); });
}

void UIRunSelController::showChosen(Node& cell, int runeId) {
    const std::vector<RuneRecord> chosen = DMRune::getPlayerLst();
    cell.get("Chosen").setVisible(std::ranges::any_of(chosen, [&](auto& rune) { return rune.id == runeId; }));
}

void UIRunSelController::upDateRuneConfigBar() {
    const std::vector<RuneRecord> chosen = DMRune::getPlayerLst();
    for (int slot = 1; slot <= DMEmbattle::kRuneSlots; ++slot) {
        Node& place = get("runeBar").get(fmt::format("Slot{}", slot));
        Label& level = place.get<Label>("Level");
        const RuneM::SlotState state = RuneM::JudgeUnlock(slot);
        std::function<void()> takeOut = [] {};
        level.setText("");
        if (!state.open) {
            UICommModule::put(place.get("Icon"),
                              UICommModule::createImgByParams({.kind = RewardEntry::Locked, .count = state.level}));
        } else if (slot > static_cast<int>(chosen.size())) {
            UICommModule::put(place.get("Icon"), UICommModule::createImgByParams({}));
        } else {
            const RuneRecord& rune = chosen[static_cast<std::size_t>(slot) - 1];
            UICommModule::put(place.get("Icon"),
                              UICommModule::createImgByParams({.kind = RewardEntry::Rune, .id = rune.id}));
            level.setText(fmt::format("LV: {}", rune.level));
            takeOut = [this, id = rune.id] { touchRune(id); };
        }
        onTap(place, takeOut);
    }
}

void UIRunSelController::touchRune(int runeId) {
    GameGuideM::stepUpdate("ChooseRune");
    if (!DMRune::addPlayerEquRune(runeId)) DMRune::takeOutPlayerEquRune(runeId);
    upDateRuneConfigBar();
    if (Node* cell = find(fmt::format("Rune{}", runeId))) showChosen(*cell, runeId);
}
