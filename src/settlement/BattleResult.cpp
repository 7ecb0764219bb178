#include "settlement/BattleResult.h"

#include "battle/BattleController.h"
#include "battle/BattleM.h"
#include "campaign/JourneyM.h"
#include "db/DB.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/GameGuideM.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "settlement/UIArenaPlaybackController.h"
#include "settlement/UIFailureController.h"
#include "settlement/UIVictoryController.h"
#include "uikit/PopWinM.h"

namespace {

constexpr int kZ = 450;           // over the fight's controls, but under the screens that open over a scene
constexpr int kStrongholds = 10;  // in a chapter

/// Puts the screen of a controller into the panel.
template <class Controller>
void fill(Node& panel) {
    Node& screen = panel.attach(layout::read(Controller::kLayout));
    addComponent<Controller>(screen);
}

/// Plays a tune in the place of the music, which stays silent until the player goes on.
void sound(const char* tune) {
    Audio::pauseMusic();
    Audio::playSound(tune);
}

void leaveFor(const char* menuId, Value state = {}) {
    GameM::pushScene(menuId, std::move(state));
    SceneM::run("mainScene");
}

}  // namespace

void BattleResult::onEnter() {
    listen<BattleShown>([this](const BattleShown& shown) { show(shown.win); });
    listen<ExitCallBack>([this] { leave(); });
    listen<NextCallBack>([this] { leave(); });
    listen<RebattleCallBack>([this] { fightAgain(); });
    listen<ReplayCallBack>([this] { replay(); });
    listen<OnBuyTimesTouch>([this] { sellAttempts(); });
    listen<OnBuyPhy>([] { PopWinM::open(PopWinM::BuyStrength, {.info = getTips("not_enough_phy")}); });
}

void BattleResult::onExit() {
    timers::setTimeScale(1);  // also when the player is taken out of the middle of a fight
}

void BattleResult::show(bool win) {
    timers::setTimeScale(1);
    BattleM::battleEnd(win);
    if (win) won_ = true;
    if (panel_) panel_->remove();
    if (win) sound("SFX_018");
    if (showElsewhere(win)) return;

    Node& panel = root().add<TouchLayer>(0, true);
    panel.setZ(kZ);
    panel_ = panel;
    if (BattleM::getBattleType() == BattleM::TYPE_ARENA_PLAYBACK) return fill<UIArenaPlaybackController>(panel);
    if (win) return fill<UIVictoryController>(panel);
    sound("SFX_020");
    fill<UIFailureController>(panel);
}

/// Some fights end in windows of the rooms that they belong to.
bool BattleResult::showElsewhere(bool win) {
    if (BattleM::getBattleType() == BattleM::TYPE_BOSS) return above().showBossResult();
    return BattleM::getBattleType() == BattleM::TYPE_YGOD && !win && above().offerRevival();
}

void BattleResult::leave() {
    timers::setTimeScale(1);
    GameGuideM::stepUpdate("Result");
    switch (BattleM::getBattleType()) {
        case BattleM::TYPE_INSTANCE:
            leaveForCampaign();
            break;
        case BattleM::TYPE_ARENA:
        case BattleM::TYPE_ARENA_PLAYBACK:
            leaveFor(MenuM::eMenu_Arena);
            break;
        case BattleM::TYPE_TOWER:
        case BattleM::TYPE_TEAM_TOWER:
            leaveFor(MenuM::eMenu_Tower);
            break;
        case BattleM::TYPE_YGOD:
            leaveFor(MenuM::eMenu_YGod);
            break;
        case BattleM::TYPE_BOSS:
            SceneM::run("bossScene");
            break;
        default:
            SceneM::run("mainScene");
    }
    BattleM::setBattleID({});
}

/// The map opens on the stronghold of the fight, and after a chapter's last victory on the first one of the next.
void BattleResult::leaveForCampaign() {
    int stronghold = BattleM::getBattleID().value_or(0);
    const std::string& form = JourneyM::tbFormType();
    Value state = Value::object({{"tbFormType", form}});
    if (form == "repeat") {
        state.set("bLogo", true);
    } else if (won_ && stronghold % kStrongholds == 0) {
        won_ = false;
        if (!DB::getTable("instanceprop").find("Idx", stronghold + 1).isNothing()) ++stronghold;
    }
    state.set("nType", stronghold);
    leaveFor(MenuM::eMenu_Battle, std::move(state));
}

void BattleResult::fightAgain() {
    timers::setTimeScale(1);
    BattleM::reBattle();
}

void BattleResult::replay() {
    Audio::resumeMusic();
    if (panel_) panel_->remove();
    BattleM::replay();
}

void BattleResult::sellAttempts() {
    if (const std::optional<int> stronghold = BattleM::getBattleID())
        PopWinM::open(PopWinM::BuyTimes, {.ID = *stronghold});
}

BattleResult::RoomsAbove& BattleResult::above() {
    static RoomsAbove rooms;
    return rooms;
}
