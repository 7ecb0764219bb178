#include "soultree/UIYGodModeController.h"

#include "engine/Button.h"
#include "engine/Digits.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "player/PlayerM.h"
#include "soultree/UIYGodController.h"
#include "soultree/YGodM.h"

namespace {

constexpr int kModes = 4;
constexpr float kClosedWords = 15, kLock = 14;  // the lock beside the words moves them aside

int openLevel(int difficulty) {
    return YGodM::getLevelBaseProp(difficulty)["OpenLevel"].integer();
}

}  // namespace

void UIYGodModeController::onEnter() {
    onBack("CloseBtn", [this] { close(); });
    int hardest = kModes;
    while (hardest > 1 && PlayerM::getPlayLevel() < openLevel(hardest)) --hardest;
    for (int i = 1; i <= kModes; ++i) fillMode(i, i == hardest);
}

void UIYGodModeController::fillMode(int difficulty, bool hardest) {
    const Value& row = YGodM::getLevelBaseProp(difficulty);
    Node& cell = get(fmt::format("Mode{}", difficulty));
    cell.get<Label>("Label_PrizeDesc").setText(getTips("prize_multiple"));
    cell.get<Digits>("Label_PrizeNum")
        .setText(fmt::format("{}-{}", row["MinMulEnc"].integer(), row["MaxMulEnc"].integer()));
    const bool open = PlayerM::getPlayLevel() >= openLevel(difficulty);
    Button& button = cell.get<Button>(hardest ? "Button_Hardest" : "Button_Challenge");
    button.setVisible(true);
    button.setEnabled(open);
    cell.get("Locked").setVisible(!open);
    if (!open) {
        button.setCaption(getTips("level_open", {openLevel(difficulty)}));
        button.caption().setFontSize(kClosedWords);
        button.caption().setX(button.caption().position().x + kLock);
    }
    if (!open) return;
    onTap(
        button,
        [this, difficulty] {
            close();
            NotificationCenter::postEvent(YGodRefresh{.idx = difficulty});
        },
        "SFX_003");
}
