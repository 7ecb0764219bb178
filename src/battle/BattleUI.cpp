#include "battle/BattleUI.h"

#include "battle/BattleM.h"
#include "battle/BattlePace.h"
#include "config/GlobalConfig.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/ResM.h"

namespace {

constexpr const char* kLayout = "res/asset/battleScene/json/battleUI.json";
constexpr int kZ = 400;
constexpr double kSlow = 0.2;

}  // namespace

void BattleUI::onEnter() {
    hud_ = root().attach(layout::read(kLayout));
    hud_->setZ(kZ);
    onTap("SpeedBtn", [this] {
        BattleM::nextSpeed();
        BattlePace::follow();
        showSpeed();
    });
    onTap("PassBtn", [] { NotificationCenter::postEvent(PassBattle{}); });
    showSpeed();
    get("ElementSlots").setVisible(RuneM::isOpenRune());
    if (config::INTRANET == 1) addDebugRow();
}

void BattleUI::showSpeed() {
    get<Sprite>("Speed").setPicture(res::picture("battle_speed_" + std::to_string(BattleM::speedIndex())));
}

void BattleUI::addDebugRow() {
    get("DebugRow").setVisible(true);
    onTap("SlowBtn", [] { timers::setTimeScale(kSlow); });
    onTap("NormalBtn", [] { timers::setTimeScale(1); });
    onTap("PauseBtn", [this, paused = false]() mutable {
        paused = !paused;
        paused ? stage::pause() : stage::resume();
        get<Button>("PauseBtn").setCaption(paused ? "Resume" : "Pause");
    });
    onTap("PassDebugBtn", [] { NotificationCenter::postEvent(PassBattle{}); });
}

void BattleUI::showDials(const BattleRecord::Wave& wave) {
    if (!dials_) dials_ = std::make_unique<BattleDials>(*hud_, wave, BattleM::getBattleType() == BattleM::TYPE_BOSS);
}
void BattleUI::hideDials() {
    dials_ = nullptr;
}
void BattleUI::setCurAttacker(FighterId who) {
    if (dials_) dials_->select(who);
}
void BattleUI::updateRoundPanel(int round) {
    get<Label>("Round").setText(round);
}

Node& BattleUI::getRuneElementSlot(RuneElementID element) const {
    return get("ElementSlots").get(RuneM::getElementName(element));
}
void BattleUI::setRuneElementNum(RuneElementID element, int count) {
    getRuneElementSlot(element).get<Label>("Count").setText("x" + std::to_string(count));
}
Node& BattleUI::getRuneSlot(bool own, int place) const {
    return hud_->get((own ? "OwnRune" : "FoeRune") + std::to_string(place));
}
