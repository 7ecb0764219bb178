#pragma once

#include "localworld/GameServer.h"
#include "localworld/UserCenter.h"

#include <string>

namespace localworld {

/// All servers of the local world: two to play on, and the user centre that lists them.
class Servers {
public:
    /// The language of the servers' names, "CN" or "EN".
    Servers(World& world, const std::string& language);

    /// What the game must know to talk to them, but for the user centre's address.
    const Value settings;
    GameServer first, second;
    UserCenter center;

    /// Where the game servers are reached. Until it is called, their ports are 1 and 2.
    void setPorts(const std::string& ip, int firstPort, int secondPort);

private:
    World& world_;
    const bool chinese_;
};

}  // namespace localworld
