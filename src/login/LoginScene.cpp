#include "login/LoginScene.h"

#include "effects/DriftingPicture.h"
#include "framework/NotificationCenter.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "login/LoginRequestM.h"
#include "login/UILoginController.h"
#include "login/UIRegisterController.h"
#include "login/UIServerController.h"
#include "login/UIUpdateController.h"
#include "player/game.h"

void LoginScene::onAwake() {
    std::exchange(game::ReadLoginData, true) ? LoginRequestM::initData() : LoginRequestM::init();
    game::LoadComplete = false;
    SceneM::giveTouchesBack();  // the player may have left the game while a guide held them

    const std::string layout = res::of("loginScene", "json", "Login");
    Node& layer = SceneM::addCCSUI(layout, "UILogin");
    addComponent<DriftingPicture>(layer.get("LoginBgBack"));
    addComponent<UILoginController>(layer);
    addComponent<UIRegisterController>(layer);
    addComponent<UIServerController>(layer);
    addComponent<UIUpdateController>(layer);
    NotificationCenter::postEvent(StartRequest{});
}
