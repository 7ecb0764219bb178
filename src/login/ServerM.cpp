#include "login/ServerM.h"

#include "base/Text.h"
#include "engine/Label.h"
#include "framework/NotificationCenter.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "login/LoginRequestM.h"

#include <optional>

namespace {

constexpr int kLastPlayed = 1;
constexpr Color kGreen{0x9f, 0xf0, 0x7a, 255};  // light enough to be read in a blue row

struct State {
    std::optional<ServerEntry> current, last;
    std::vector<ServerEntry> list;
    bool showsBanner = false;
    Owner listening;
};
State state;

ServerEntry read(const Value& entry) {
    return {entry["id"].integer(),       entry["flag"].integer(),
            entry["server_name"].text(), Value(roundHalfUp(entry["server_status"].number())).integer(),
            entry["server_ip"].text(),   entry["server_port"].integer()};
}

/// Splits the server that the account played on last from the others. Servers that it played on before that stay among
/// the others, so that the player can return to them.
void ServerClassification(const Value& servers) {
    state.list.clear();
    bool found = false;
    for (const Value& item : servers.items()) {
        if (!item["flag"].isNumber()) continue;
        ServerEntry entry = read(item);
        if (entry.flag != kLastPlayed)
            state.list.push_back(std::move(entry));
        else if (!std::exchange(found, true))
            state.current = std::move(entry);
    }
}

void onServerData(const ServerData& told) {
    const Value& reply = told.NetData;
    if (reply.has("idfa")) state.showsBanner = reply["idfa"].integer() == 1;
    ServerClassification(reply["serverList"]);
    if (!state.current && !state.list.empty()) state.current = state.list.front();
    for (const ServerEntry& entry : state.list)
        if (entry.id == state.current->id) state.current = entry;  // its status may have changed
    if (!state.current) return;
    state.last = state.current;
    NotificationCenter::postEvent(ShowServerPlane{});
    NotificationCenter::postEvent(SetLoginDate{});
}

void choose(const ServerEntry& server) {
    state.current = server;
    NotificationCenter::postEvent(SetLoginDate{});
}

}  // namespace

void ServerM::init() {
    state.current = state.last = {};
    state.list.clear();
    state.showsBanner = false;
    state.listening.endAll();
    NotificationCenter::listen<ServerData>(state.listening, onServerData);
}

const ServerEntry* ServerM::CullTouchServer() {
    return state.current ? &*state.current : nullptr;
}
std::string ServerM::getCurServerName() {
    return state.current ? state.current->server_name : "";
}
const std::vector<ServerEntry>& ServerM::serverList() {
    return state.list;
}
const ServerEntry* ServerM::lastServer() {
    return state.last ? &*state.last : nullptr;
}
bool ServerM::isShowIDFA() {
    return state.showsBanner;
}

void ServerM::chooseServer(std::size_t place) {
    if (place < state.list.size()) choose(state.list[place]);
}

void ServerM::chooseLastServer() {
    if (state.last) choose(*state.last);
}

void ServerM::setServerStateColor(Label& label, int status) {
    constexpr std::pair<const char*, Color> kStates[] = {
        {"normal", kGreen}, {"maintain", ccs::COLOR_G_GRAY}, {"full", ccs::kLack}};
    if (status < 0 || status > 2) return;
    const auto& [key, color] = kStates[status];
    label.setText(bracketed(getTips(key)));
    label.setColor(color);
}
