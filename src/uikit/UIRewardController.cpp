#include "uikit/UIRewardController.h"

#include "engine/Label.h"
#include "player/PlayerM.h"

void UIRewardController::onAwake() {
    const std::pair<const char*, const char*> numbers[] = {{"Label_TodayCoin", "EncCoin"},
                                                           {"Label_TodayGold", "EncGold"},
                                                           {"Label_MCoin", "NextCoin"},
                                                           {"Label_MGold", "NextGold"}};
    for (const auto& [label, entry] : numbers) get<Label>(label).setText(reply_[entry].number());
    PlayerM::takeTotals(reply_);

    Node& window = get("img_bg");
    window.setScale(0.05f);
    window.run(sequence({delay(0.1), scaleTo(0.3, 1)}));
    get("Dim").onTouch(*this, [this](const Touch& touch) {
        if (touch.began()) close();
    });
}
