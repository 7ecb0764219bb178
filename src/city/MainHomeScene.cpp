#include "city/MainHomeScene.h"

#include "catalogue/HeroM.h"
#include "city/CityButtons.h"
#include "city/UIMainCityController.h"
#include "city/UIMainMenuController.h"
#include "city/UIRoleFrameController.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "heroes/UIRoleController.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "store/AppCall.h"

namespace {

constexpr double kBeforeReadingAhead = 3;  // seconds, in which the city comes up undisturbed

}  // namespace

void MainHomeScene::prepare() {
    res::addToGroup("mainScene", "animations", HeroM::getAnimationName(PlayerM::getCaptainID()));
}

void MainHomeScene::onAwake() {
    Audio::playMusic("bgm_01");
    addComponent<UIMainCityController>(root());
    addComponent<CityButtons>(root());
    SceneM::open<UIMainMenuController>();
    SceneM::open<UIRoleFrameController>();
}

void MainHomeScene::onStart() {
    game::LoadComplete = true;
    if (!GameM::isInit()) {
        GameM::InitGlobalMsg();
        NetController::sendMsg(msgid_P_LOAD_REQ, Value::object({}), false);
        AppCall::td_PageAction("PName_Login", "StartLoad2");
    }
    performWithDelay([this] { UIRoleController::readAhead(*this); }, kBeforeReadingAhead);
    if (const auto before = GameM::popScene()) MenuM::clickMenu(before->key, before->value);
    if (auto unlocked = GameM::getUnlockBuilding(); unlocked.buildingID > 0) NotificationCenter::postEvent(unlocked);
}

void MainHomeScene::onExit() {
    game::LoadComplete = false;
}
