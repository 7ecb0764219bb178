#pragma once

#include "messages/Wire.h"

#define ASIO_STANDALONE
#include <asio.hpp>

namespace localworld {

/// Connects clients from the net with a server, on the thread that runs the context.
class TcpDoor {
public:
    /// Port 0 stands for any free port. Throws when the port is taken.
    TcpDoor(asio::io_context& context, wire::Server& server, const std::string& ip, int port);
    int port() const { return acceptor_.local_endpoint().port(); }

private:
    void accept();
    void tick();

    wire::Server& server_;
    asio::ip::tcp::acceptor acceptor_;
    asio::steady_timer timer_;
    int lastClient_ = 0;
};

}  // namespace localworld
