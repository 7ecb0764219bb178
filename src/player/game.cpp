#include "player/game.h"

#include "base/Log.h"
#include "engine/Preferences.h"
#include "network/NetController.h"
#include "player/Me.h"
#include "store/Native.h"

bool game::LoadComplete = false;
bool game::ReadLoginData = false;

void game::exit() {
    echoInfo("game exit !");
    NetController::disconnectServer();
    Me::cleanup();
    preferences::flush();
    native::side().exitGame();
}
