#include "localworld/Servers.h"

#include "base/Ids.h"
#include "localworld/People.h"

namespace localworld {

namespace {

Value entry(int id, const std::string& name, const std::string& ip, int port) {
    return Value::object(
        {{"id", id}, {"server_name", name}, {"server_status", 0}, {"server_ip", ip}, {"server_port", port}});
}

}  // namespace

Servers::Servers(World& world, const std::string& language)
    : settings(Value::object(
          {{"LANGUAGE", language}, {"APP_KEY", genUUID()}, {"STORE_KEY", genUUID()}, {"ANALYTICS_KEY", genUUID()}})),
      first(world, 1),
      second(world, 2),
      center(world, {settings["APP_KEY"].text(), settings["STORE_KEY"].text()}),
      world_(world) {
    world.language = language;
    setPorts("127.0.0.1", 1, 2);
}

Servers::~Servers() = default;

void Servers::setPorts(const std::string& ip, int firstPort, int secondPort) {
    world_.servers = Value::list({entry(1, said(world_, "1区 晨野", "S1 Dawnfield"), ip, firstPort),
                                  entry(2, said(world_, "2区 彗星湾", "S2 Comet Bay"), ip, secondPort)});
}

}  // namespace localworld
