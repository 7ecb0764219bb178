#include "menu/MenuM.h"

#include "dialogs/UISystemTips.h"
#include "framework/Audio.h"
#include "framework/NotificationCenter.h"
#include "menu/GameM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"

#include <algorithm>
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

/// The name of a feature's screen, or an empty one.
std::string screenOf(const std::string& menuId) {
    for (const auto& [screen, feature] : features())
        if (feature == menuId) return screen;
    return {};
}

/// Whether another feature lies over that one. The one that the player leaves for it doesn't count.
bool isCovered(const std::string& menuId, const std::string& left) {
    const auto place = std::ranges::find(opened, menuId);
    return place != opened.end() && std::any_of(place + 1, opened.end(), [&](const std::string& above) {
               return above != left && SceneM::isOpen(screenOf(above));
           });
}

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

/// Opens a feature in front of all others. `left` is the one from which the player goes there, and which then closes.
bool show(const std::string& menuId, const Value& params, const std::string& left = {}) {
    if (menuId.empty() || menuId == MenuM::eMenu_NONE || menuId == MenuM::eMenu_Get) return false;
    if (isCovered(menuId, left)) SceneM::destroyCCSUI(screenOf(menuId));
    if (!open(menuId, params)) return false;
    std::erase(opened, menuId);
    opened.push_back(menuId);
    return true;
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
    return show(menuId, params);
}

bool MenuM::gotoMenu(const std::string& menuId, Value oldState, const Value& params) {
    if (!oldState.isObject()) oldState = Value::object({});
    oldState.set("bGotoMenu", true);
    const std::string left = opened.empty() ? "" : opened.back();
    if (!show(menuId, params, left)) return false;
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
