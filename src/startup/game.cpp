#include "startup/game.h"

#include "base/Files.h"
#include "base/Log.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "framework/Audio.h"
#include "framework/NotificationCenter.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "network/NetController.h"
#include "network/UIModalLayer.h"
#include "startup/AppCall.h"
#include "startup/GlobalConfig.h"
#include "startup/Me.h"
#include "startup/Native.h"
#include "startup/Rooms.h"
#include "startup/Statistics.h"
#include "startup/qvAppVersion.h"
#include "startup/qvDebug.h"
#include "uikit/UISystemTips.h"

bool game::LoadComplete = false;
bool game::ReadLoginData = false;

namespace {

void onEnterBackground() {
    echoInfo("game enter background !");
    Audio::pauseMusic();
    NotificationCenter::postEvent(game::APP_ENTER_BACKGROUND_EVENT);
}

void onEnterForeground() {
    echoInfo("game enter foregound !");
    NotificationCenter::postEvent(game::APP_ENTER_FOREGROUND_EVENT);
    Audio::resumeMusic();  // if the player wants it; the connection looks after itself
}

void load(const Value& settings) {
    qvDebug::install();
    qvAppVersion::checkVersion();
    config::load(settings);
    echoInfo("DEBUG {}", config::DEBUG);
    echoInfo("-----------------------preload start-----------------------");
    preferences::open(files::writableFolder() + "preferences.json");
    layout::setLanguage(config::LANGUAGE);
    if (files::exists(config::FONT_NAME)) fonts::setDefault(config::FONT_NAME);
    setUpScreen();
    res::load();
    ResM::init();
    rooms::connect();
    echoInfo("-----------------------preload end-----------------------");
}

void enter() {
    echoInfo("game enter !");
    SceneM::run("loginScene");
}

}  // namespace

void game::startup(const Value& settings) {
    static Owner listening;
    listening.endAll();
    LoadComplete = ReadLoginData = false;
    load(settings);
    AppCall::init();
    if (!config::OPEN_LOCAL_lOGIN) AppCall::td_Init(config::ANALYTICS_KEY, config::CHANNEL_NAME);
    stage::onBackground(listening, onEnterBackground);
    stage::onForeground(listening, onEnterForeground);
    SceneM::createGlobalNode();
    UIModalLayer::init();
    UISystemTips::init();
    Statistics::show();
    if (config::EDITOR) return SceneM::run("mainScene");
    NetController::init();
    enter();
}

void game::exit() {
    echoInfo("game exit !");
    NetController::disconnectServer();
    Me::cleanup();
    preferences::flush();
    native::side().exitGame();
}
