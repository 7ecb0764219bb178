#include "base/Files.h"
#include "base/Log.h"
#include "localworld/GameServer.h"
#include "localworld/TcpDoor.h"

#include <cstdlib>

/// localworld_server [STATE_FILE] [PORT]: a world for this machine. It lets in nobody from elsewhere.
int main(int count, char** arguments) {
    constexpr const char* kHere = "127.0.0.1";
    const std::string file = count > 1 ? arguments[1] : "build/localworld.json";
    const int port = count > 2 ? std::atoi(arguments[2]) : 9100;
    try {
        files::setSearchFolders({"."});
        localworld::World world(file);
        localworld::GameServer game(world);
        asio::io_context context;
        localworld::TcpDoor door(context, game, kHere, port);
        world.servers = Value::list({Value::object({{"id", 1},
                                                    {"server_name", "Dawn Meadow"},
                                                    {"server_status", 0},
                                                    {"server_ip", kHere},
                                                    {"server_port", door.port()}})});
        asio::signal_set goodbye(context, SIGINT, SIGTERM);
        goodbye.async_wait([&](std::error_code, int) { context.stop(); });
        echoInfo("the game server listens on {}:{}", kHere, door.port());
        context.run();
        world.save();
    } catch (const std::exception& failure) {
        echoError("{}", failure.what());
        return 1;
    }
}
