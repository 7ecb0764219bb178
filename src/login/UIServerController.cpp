#include "login/UIServerController.h"

#include "config/GlobalConfig.h"
#include "engine/Device.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "framework/ResM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"
#include "login/ServerM.h"
#include "store/AppCall.h"

namespace {

constexpr int kMaintenance = 1;
constexpr float kColumn = 290, kRow = 65, kGap = 9;

}  // namespace

void UIServerController::onAwake() {
    get<Label>("serExplainText").setText(punctuated(getTips("loginlasttimeserver"), ':'));
    onTap("Server", [this] { get("Server").setVisible(false); });
    onTap("ServerCloseBtn", [this] { get("Server").setVisible(false); });
    onTap("LastServer", [this] {
        ServerM::chooseLastServer();
        chosen();
    });
    listen<ShowServerPlane>([this] {
        showBanner();
        showServerList();
        upDatePlane();
    });
    listen<SetLoginDate>([this] { markCurrent(); });
}

void UIServerController::showServerList() {
    auto& list = get<ScrollView>("serScrollView");
    const std::vector<ServerEntry>& servers = ServerM::serverList();
    list.inner().removeChildren();
    list.setInnerSize({list.size().width, kRow * static_cast<float>((servers.size() + 1) / 2) - kGap});
    const float top = list.inner().size().height;
    for (std::size_t i = 0; i < servers.size(); ++i) {
        Node& cell = list.inner().attach(get("serZoneLayout").clone());
        cell.setName("CellPanel" + std::to_string(i + 1));
        cell.setVisible(true);
        cell.setAnchor(0, 1);
        cell.setPosition(kColumn * static_cast<float>(i % 2), top - kRow * static_cast<float>(i / 2));
        showServer(cell, servers[i]);
        onTap(
            cell,
            [this, i] {
                ServerM::chooseServer(i);
                chosen();
            },
            "");
    }
}

void UIServerController::upDatePlane() {
    const ServerEntry* last = ServerM::lastServer();
    get("LastServer").setVisible(last);
    if (last) showServer(get("LastServer"), *last);
}

void UIServerController::showServer(Node& cell, const ServerEntry& server) {
    auto& name = cell.get<Label>("serZoneName");
    name.setText(server.server_name);
    name.setColor(server.server_status == kMaintenance ? ccs::kQuiet : Color());
    ServerM::setServerStateColor(cell.get<Label>("serZoneState"), server.server_status);
}

void UIServerController::markCurrent() {
    const auto mark = [](Node& cell, const ServerEntry& server) {
        cell.get("serChosen").setVisible(server.id == LoginRequestM::getServerId());
    };
    const std::vector<std::unique_ptr<Node>>& cells = get<ScrollView>("serScrollView").inner().children();
    for (std::size_t i = 0; i < cells.size(); ++i) mark(*cells[i], ServerM::serverList()[i]);
    if (const ServerEntry* last = ServerM::lastServer()) mark(get("LastServer"), *last);
}

void UIServerController::chosen() {
    get("Server").setVisible(false);
    AppCall::submitExtraData_ChooseServer();
}

void UIServerController::showBanner() {
    if (!ServerM::isShowIDFA() || banner_) return;
    banner_ = root().add<Sprite>(res::of("loginScene", "textures", "temp_idfa"));
    banner_->setName("Banner");
    banner_->setAnchor(0.5f, 1);
    banner_->setPosition(Screen.cx, Screen.top);
    onTap(*banner_, [] { device::openAddress(config::STORE_PAGE); });
}
