#pragma once

#define ASIO_STANDALONE
#include <asio.hpp>

#include <functional>
#include <string>

namespace localworld {

/// Lets connections in at a port, on the thread that runs the context.
class Gate {
public:
    using Welcome = std::function<void(asio::ip::tcp::socket)>;

    /// Port 0 stands for any free port. Throws when the port is taken.
    Gate(asio::io_context& context, const std::string& ip, int port, Welcome welcome);
    int port() const { return acceptor_.local_endpoint().port(); }

private:
    void accept();
    void rest();

    asio::ip::tcp::acceptor acceptor_;
    asio::steady_timer timer_;
    Welcome welcome_;
    bool failing_ = false;
};

}  // namespace localworld
