#include "city/MainHomeScene.h"

#include "catalogue/HeroM.h"
#include "city/CityButtons.h"
#include "city/UIMainCityController.h"
#include "city/UIMainMenuController.h"
#include "city/UIRoleFrameController.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "menu/GameM.h"
#include "menu/MenuM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "player/game.h"
#include "store/AppCall.h"

void MainHomeScene::prepare() {
    res::addToGroup("mainScene", "animations", HeroM::getAnimationName(PlayerM::getCaptainID()));
    // This brings the sheet with the pictures of the top bar, for which the first screen would have to wait.
    res::addPathToGroup("mainScene", "textures", res::common("comm_topStrip"));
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
    if (const auto before = GameM::popScene()) MenuM::clickMenu(before->key, before->value);
    if (auto unlocked = GameM::getUnlockBuilding(); unlocked.buildingID > 0) NotificationCenter::postEvent(unlocked);
}

void MainHomeScene::onExit() {
    game::LoadComplete = false;
}
