#pragma once

#include "localworld/Gate.h"
#include "messages/Wire.h"

namespace localworld {

/// Connects clients from the net with a server, on the thread that runs the context. Nobody is waited for: a client
/// who doesn't read what the server tells him isn't answered any more, and loses the connection.
class TcpDoor {
public:
    /// Port 0 stands for any free port. Throws when the port is taken.
    TcpDoor(asio::io_context& context, wire::Server& server, const std::string& ip, int port);
    int port() const { return gate_.port(); }

private:
    void tick();

    wire::Server& server_;
    int lastClient_ = 0;
    Gate gate_;
    asio::steady_timer timer_;
};

}  // namespace localworld
