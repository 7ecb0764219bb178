#pragma once

#include "localworld/GameServer.h"
#include "localworld/UserCenter.h"

#include <string>

namespace localworld {

/// All servers of the local world: two game servers, and the user centre that lists them.
class Servers {
public:
    /// The language of the servers' names, "CN" or "EN".
    Servers(World& world, const std::string& language);
    ~Servers();

    /// The settings with which the game can talk to them. The user centre's address is missing.
    const Value settings;
    GameServer first, second;
    UserCenter center;

    /// Sets where the game servers can be reached. Until it is called, their ports are 1 and 2.
    void setPorts(const std::string& ip, int firstPort, int secondPort);

private:
    World& world_;
};

}  // namespace localworld
