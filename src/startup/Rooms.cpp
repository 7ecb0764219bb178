#include "startup/Rooms.h"

#include "city/MainHomeScene.h"
#include "engine/Layout.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "login/LoginScene.h"
#include "login/SetM.h"
#include "network/NetController.h"
#include "startup/Me.h"
#include "startup/game.h"
#include "startup/qvDebug.h"

namespace {

void connectScenes() {
    SceneM::setSceneParams("loginScene", [] { return std::make_unique<LoginScene>(); });
    SceneM::setSceneParams(
        "mainScene", [] { return std::make_unique<MainHomeScene>(); }, MainHomeScene::prepare);
}

void connectNetwork() {
    NetController::RoomsAbove& above = NetController::above();
    above.serverCallback = LoginRequestM::serverCallback;
    above.connected = LoginRequestM::connected;
    above.toRegisterTimeout = LoginRequestM::toRegisterTimeout;
    above.logInAgain = LoginRequestM::toBreakLineReconnection;
    above.logOut = LoginRequestM::toDealWithGameSetSwitchBtn;
    above.isLogout = LoginRequestM::isLogout;
    above.signOnId = LoginRequestM::getSid;
    above.entry = LoginRequestM::entry;
    above.isInit = Me::isInit;
    above.loadComplete = [] { return game::LoadComplete; };
    above.isOpenDebug = qvDebug::isOpenDebug;
    above.exit = game::exit;
}

}  // namespace

void rooms::connect() {
    connectScenes();
    connectNetwork();
    Audio::setSettings(SetM::Music, SetM::Sound);
    layout::setPictureSource(res::picture);
    layout::setTextSource([](const std::string& key) { return getTips(key); });
}
