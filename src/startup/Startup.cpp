#include "startup/Startup.h"

#include "base/Files.h"
#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "framework/Audio.h"
#include "framework/NotificationCenter.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "login/CQVUpgrade.h"
#include "login/qvAppVersion.h"
#include "network/NetController.h"
#include "network/UIModalLayer.h"
#include "player/game.h"
#include "startup/Rooms.h"
#include "startup/Statistics.h"
#include "startup/qvDebug.h"
#include "store/AppCall.h"

namespace {

void onEnterBackground() {
    echoInfo("game enter background !");
    Audio::pauseMusic();
    NotificationCenter::postEvent(AppEnterBackground{});
}

void onEnterForeground() {
    echoInfo("game enter foregound !");
    NotificationCenter::postEvent(AppEnterForeground{});
    Audio::resumeMusic();  // plays only if the player wants music
}

void load(const Value& settings) {
    qvDebug::install();
    CQVUpgrade::Instance().Recover();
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
    game::LoadComplete = game::ReadLoginData = false;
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
