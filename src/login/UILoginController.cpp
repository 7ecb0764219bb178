#include "login/UILoginController.h"

#include "base/Log.h"
#include "config/ChannelConfig.h"
#include "config/GlobalConfig.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "login/AccountSwitchBar.h"
#include "login/LoginRequestM.h"
#include "login/ServerM.h"
#include "login/SetM.h"
#include "uikit/UINoticeController.h"

namespace {

constexpr const char* kPanels[] = {"LoginSdk", "LoginSelf", "LoginFb"};
constexpr float kNameAboveStatus = 36;
constexpr float kBracketsGap = 5;  // before the bracket that Chinese texts begin with

}  // namespace

void UILoginController::onAwake() {
    panel_ = get(kPanels[config::getLoginModel() - 1]);
    panel_->setVisible(true);
    get<Label>("VersionLabel").setText("VERSION: " + LoginRequestM::getVersion());
    wireButtons();
    wireSettings();
    listen<SetLoginDate>([this] { showServer(); });
    listen<SetAccountDate>([this] { showAccount(); });
    listen<ShowNoticPanel>([this](const ShowNoticPanel& notice) { showNotice(notice.netData); });
    showAccount();
}

void UILoginController::onEnter() {
    addComponent<AccountSwitchBar>(root());
}

void UILoginController::wireButtons() {
    const std::pair<const char*, std::function<void()>> buttons[] = {
        {"loginLoginBtn", LoginRequestM::toDealWithGoBtn},
        {"GuestLoginBtn", LoginRequestM::toGuestLogin},
        {"FacebookLogin", LoginRequestM::toFackBook},
        {"loginZone", [this] { openServers(); }},
        {"loginSwitchBtn", [] { NotificationCenter::postEvent(UpDateSwitchPlane{}); }},
        {"loginRegisteredBtn", [] { NotificationCenter::postEvent(RegisterShow{RegisterShow::RegistePlane}); }},
    };
    for (const auto& [name, function] : buttons)
        if (Node* button = panel_->find(name)) onTap(*button, function);
}

void UILoginController::wireSettings() {
    auto &music = get<CheckBox>("MusicBtn"), &sound = get<CheckBox>("SoundBtn");
    music.setSelected(SetM::Music());
    sound.setSelected(SetM::Sound());
    onTap(music, [&music] { SetM::controlMusic(music.selected()); });
    onTap(sound, [&sound] { SetM::controlSound(sound.selected()); });
}

void UILoginController::openServers() {
    // No list of servers has come yet, so it is asked for again.
    if (!knowsServers_) return LoginRequestM::toDealWithRequest();
    get("Server").setVisible(true);
}

void UILoginController::showServer() {
    if (config::getLoginModel() == config::StoreButton) panel_->get("loginLoginBtn").setEnabled(true);
    const ServerEntry* server = ServerM::CullTouchServer();
    if (!server) return echoInfo("no server yet");
    knowsServers_ = true;
    auto& name = panel_->get<Label>("loginZoneName");
    name.setText(server->server_name);
    name.setColor(ccs::COLOR_WHITE);
    name.setY(kNameAboveStatus);
    auto& state = panel_->get<Label>("loginZoneState");
    ServerM::setServerStateColor(state, server->server_status);
    state.setX(name.position().x - (config::LANGUAGE == "EN" ? 0 : kBracketsGap));
    get("LoginMenuPlane").setVisible(true);
}

void UILoginController::showAccount() {
    const std::string name = LoginRequestM::getUserName();
    get<Label>("AccountLabel").setText(name);
    get("AccountHint").setVisible(name.empty());
}

void UILoginController::showNotice(const Value& reply) {
    SceneM::openAnew<UINoticeController>(reply);
}
