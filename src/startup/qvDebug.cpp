#include "startup/qvDebug.h"

#include "base/Files.h"
#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "engine/Stage.h"
#include "framework/SceneM.h"
#include "login/UserCenterRequest.h"
#include "startup/Console.h"
#include "startup/Traceback.h"

namespace {

struct State {
    Ref<Console> console;
    Owner reports;
};
State& state() {
    static State one;
    return one;
}

void onError(const std::string& message) {
    const std::string line(40, '-');
    echoError("{}\nCLIENT ERROR: {}{}\n{}", line, message, lastTraceback(), line);
    qvDebug::reportScriptError(message);
}

void sendErrInfoToServer(const std::string& text) {
    if (config::Error_Record_URL.empty()) return;
    const Value fields = Value::object({{"appId", config::APP_ID},
                                        {"accountId", config::ACCOUNT_ID},
                                        {"channelId", config::CHANNEL_ID},
                                        {"serverId", config::SERVER_ID},
                                        {"playerId", Value(config::PLAYERID).whole()},
                                        {"errorMsg", text}});
    UserCenterRequest::send(config::Error_Record_URL, fields, state().reports, [](const auto&) {});
}

void tell(const std::string& outcome) {
    echoInfo("{}", outcome);
    qvDebug::coutConsoleInfo(outcome);
}

void removeFile(const std::string& name) {
    const std::string path = files::writableFolder() + name;
    const bool removed = files::isInside(files::writableFolder(), path) && files::exists(path) && files::remove(path);
    tell(path + (removed ? " removed" : " not removed"));
}

std::string describeLayer() {
    const std::string name = SceneM::getCurrCCSUIName();
    TouchLayer* layer = SceneM::getCCSUI(name);
    GameObject* host = layer ? GameObject::find(layer->get(name)) : nullptr;
    if (!host) return "no layer found";
    std::string text = name;
    int number = 0;
    for (const std::string& component : host->getComponentNames()) text += fmt::format("\n{} {}", ++number, component);
    return text;
}

}  // namespace

void qvDebug::install() {
    stage::onError(onError);
}

void qvDebug::reportScriptError(const std::string& message) {
    const std::string traceback = lastTraceback();
    changeDebugState(true);
    coutConsoleInfo(message);
    coutConsoleInfo(traceback);
    sendErrInfoToServer(message + traceback);
}

bool qvDebug::isOpenDebug() {
    return state().console && state().console->isOpen();
}

void qvDebug::changeDebugState(bool open) {
    if (config::INTRANET != 1 || open == isOpenDebug()) return;
    Ref<Console>& console = state().console;
    if (!console) console = SceneM::createGlobalNode().add<Console>(executeScript);
    console->setOpen(open);
}

void qvDebug::executeScript(const std::string& command) {
    if (command == "cls") return clearConsoleInfo();
    if (command == "curlayer") return tell(describeLayer());
    if (command.starts_with("rm ")) removeFile(command.substr(3));
}

void qvDebug::coutConsoleInfo(const std::string& text) {
    if (isOpenDebug()) state().console->print(text);
}

void qvDebug::clearConsoleInfo() {
    if (state().console) state().console->clear();
}
