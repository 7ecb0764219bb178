#include "city/MainHomeScene.h"

#include "catalogue/HeroM.h"
#include "city/UIMainCityController.h"
#include "engine/Label.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"

namespace {

constexpr Color kMoreThanFull{0xc4, 0xf9, 0x8e, 255};

/// A new player has no name yet, so the captain's name stands in its place.
std::string shownName() {
    const std::string name = PlayerM::getName();
    if (!name.empty()) return name;
    return HeroM::getDispName(PlayerM::getCaptainID());
}

}  // namespace

void MainHomeScene::prepare() {
    res::addToGroup("mainScene", "animations", HeroM::getAnimationName(PlayerM::getCaptainID()));
}

void MainHomeScene::onAwake() {
    const std::string layout = res::of("mainScene", "json", "MainHome");
    addComponent<UIMainCityController>(root());
    SceneM::addCCSUI(layout, "UIMainHome");
    showPlayer();
    showNextPoint();
    onTap("LogOutBtn", [] { LoginRequestM::toDealWithGameSetSwitchBtn(); });
    listen<UpdateRoleInfo>([this] { showPlayer(); });
    every(1, [this] { showNextPoint(); });
}

void MainHomeScene::onStart() {
    if (auto unlocked = GameM::getUnlockBuilding(); unlocked.buildingID > 0)
        NotificationCenter::postEvent(unlocked);
    if (!GameM::isInit()) {
        GameM::InitGlobalMsg();
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
    }
    game::LoadComplete = true;
}
void MainHomeScene::onExit() {
    game::LoadComplete = false;
}

void MainHomeScene::showPlayer() {
    get<Label>("PlayerName").setText(shownName());
    get<Label>("PlayerLevel").setText("Lv " + std::to_string(PlayerM::getPlayLevel()));
    get<Label>("PlayerPower").setText(PlayerM::getCurPower());
    get("Coins").get<Label>("Amount").setText(PlayerM::getDispCoin());
    get("Gems").get<Label>("Amount").setText(PlayerM::getDispGold());
    const int stamina = PlayerM::getCurPhyStrength(), most = PlayerM::getMaxPhyStrength();
    auto& points = get("Stamina").get<Label>("Amount");
    points.setText(fmt::format("{}/{}", stamina, most));
    points.setColor(stamina > most ? kMoreThanFull : Color());
}

void MainHomeScene::showNextPoint() {
    const bool full = PlayerM::getCurPhyStrength() >= PlayerM::getMaxPhyStrength();
    get<Label>("NextPoint").setText(full ? "" : "+1  " + formatTime_M_S(PlayerM::getBaseData().phyStrengthCountDown));
}
