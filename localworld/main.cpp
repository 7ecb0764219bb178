#include "base/Files.h"
#include "base/Log.h"
#include "localworld/HttpDoor.h"
#include "localworld/Letters.h"
#include "localworld/Servers.h"
#include "localworld/TcpDoor.h"
#include "localworld/WorldBoss.h"

#include <csignal>

namespace {

constexpr const char* kHere = "127.0.0.1";  // only programs on this machine can connect

/// Reads the setting "UPDATE=1.0.0.318:FOLDER", which offers a version whose `res/` lies in that folder.
localworld::UserCenter::Update readUpdate(const std::string& text) {
    const std::size_t colon = text.find(':');
    return {text.substr(0, colon), colon == std::string::npos ? "" : text.substr(colon + 1), {}, false};
}

void run(const std::string& stateFile, const std::string& settingsFile, Value wishes) {
    files::setSearchFolders({"."});
    localworld::World world(stateFile);
    localworld::Servers servers(world, wishes["LANGUAGE"].text("EN"));
    if (wishes.has("UPDATE")) servers.center.update = readUpdate(wishes["UPDATE"].text());
    wishes.set("UPDATE", nullptr);
    world.isLively = true;
    world.hasVips = wishes["OPEN_VIP"].text("1") == "1";
    localworld::apologizeForMaintenance(world);
    if (wishes["BOSS_WAR"].integer() != 0) localworld::beginBossWars(world);
    wishes.set("BOSS_WAR", nullptr);

    asio::io_context context;
    localworld::TcpDoor first(context, servers.first, kHere, 0), second(context, servers.second, kHere, 0);
    localworld::HttpDoor center(
        context, [&](const localworld::HttpRequest& request) { return servers.center.answer(request); }, kHere, 0);
    servers.setPorts(kHere, first.port(), second.port());

    Value settings = servers.settings;
    settings.set("USER_CENTER", fmt::format("http://{}:{}/UserCenter", kHere, center.port()));
    for (const auto& [name, value] : wishes.entries()) settings.set(name, value);
    if (!files::writePrivate(settingsFile, settings.json(1))) throw std::runtime_error("can't write " + settingsFile);

    asio::signal_set goodbye(context, SIGINT, SIGTERM, SIGHUP);
    goodbye.async_wait([&](std::error_code, int) { context.stop(); });
    echoInfo("the local world is up: game servers on {} and {}, user centre on {}", first.port(), second.port(),
             center.port());
    context.run();
    world.save();
}

}  // namespace

/// localworld_server STATE_FILE SETTINGS_FILE [NAME=VALUE...] runs a world for this machine on free ports. It writes
/// the settings with which the game reaches it into the settings file, and the given ones beside them.
int main(int count, char** arguments) {
    if (count < 3) {
        fmt::print(stderr, "localworld_server STATE_FILE SETTINGS_FILE [NAME=VALUE...]\n");
        return 2;
    }
    Value wishes = Value::object({});
    for (const std::string& wish : std::vector<std::string>(arguments + 3, arguments + count))
        wishes.set(wish.substr(0, wish.find('=')), wish.substr(std::min(wish.find('='), wish.size() - 1) + 1));
    try {
        run(arguments[1], arguments[2], wishes);
    } catch (const std::exception& failure) {
        echoError("{}", failure.what());
        return 1;
    }
}
