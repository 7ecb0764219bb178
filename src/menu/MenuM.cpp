#include "menu/MenuM.h"

#include "dialogs/UISystemTips.h"
#include "framework/Audio.h"
#include "framework/NotificationCenter.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <map>

namespace {

std::map<std::string, MenuM::Opener>& openers() {
    static std::map<std::string, MenuM::Opener> all;
    return all;
}

/// The menu ids of the features, by the names of their screens.
std::map<std::string, std::string>& features() {
    static std::map<std::string, std::string> all;
    return all;
}

/// The features in the order in which they were opened. The last one is where the player is now. One that he leaves by
/// its way back is taken out, because what lies under it is there again.
std::vector<std::string> opened;
Owner started;

/// True when something opened.
bool open(const std::string& menuId, const Value& params) {
    const auto known = openers().find(menuId);
    if (known == openers().end()) {
        UISystemTips::SystemTips("not_unlock_err");
        return false;
    }
    Audio::playSound("SFX_002");
    return known->second(params);
}

void onMenu(const Menu& wanted) {
    if (wanted.name == MenuM::eMenu_Gcharge) return MenuM::buyMasory();
    if (wanted.name == MenuM::eMenu_Ccharge) return MenuM::buyCoin();
    // The jump that led there before is over, also when the screen was closed in another way than by its way back.
    if (MenuM::clickMenu(wanted.name)) GameM::popScene(wanted.name);
}

/// The server tells whether a hero could put on something new.
const NetController::Handlers kHandlers{{msgid_P_TODRESS_PROMPT_ACK, NetController::tell, NetController::ignored},
                                        {msgid_P_TODRESS_PROMPT_NTF, NetController::tell, NetController::ignored}};

}  // namespace

void MenuM::init() {
    NotificationCenter::listen<Menu>(started, onMenu);
    NetController::registerMsg(started, kHandlers);
}

void MenuM::cleanup() {
    started.endAll();
}

bool MenuM::clickMenu(const std::string& menuId, const Value& params) {
    if (menuId.empty() || menuId == eMenu_NONE || menuId == eMenu_Get) return false;
    if (!open(menuId, params)) return false;
    std::erase(opened, menuId);
    opened.push_back(menuId);
    return true;
}

bool MenuM::gotoMenu(const std::string& menuId, Value oldState, const Value& params) {
    if (!oldState.isObject()) oldState = Value::object({});
    oldState.set("bGotoMenu", true);
    const std::string left = opened.empty() ? "" : opened.back();
    if (!clickMenu(menuId, params)) return false;
    GameM::pushScene(left, std::move(oldState), menuId);
    return true;
}

void MenuM::goBack(const std::string& screen) {
    const auto closed = features().find(screen);
    if (closed == features().end()) return;
    std::erase(opened, closed->second);
    if (const auto before = GameM::popScene(closed->second)) clickMenu(before->key, before->value);
}

void MenuM::clickEditor() {
    SceneM::run("editorScene");
}

void MenuM::buyMasory() {
    open(eMenu_Gcharge, {});
}
void MenuM::buyCoin() {
    open(eMenu_Ccharge, {});
}

void MenuM::setOpener(const std::string& menuId, Opener opener) {
    openers()[menuId] = std::move(opener);
}
void MenuM::nameScreen(const std::string& menuId, const std::string& screen) {
    features()[screen] = menuId;
}
