#pragma once

#include "localworld/HttpRequest.h"

#define ASIO_STANDALONE
#include <asio.hpp>

#include <functional>
#include <string>

namespace localworld {

/// Takes requests over HTTP and lets a service answer them, on the thread that runs the context.
class HttpDoor {
public:
    using Service = std::function<HttpReply(const HttpRequest&)>;

    /// Port 0 stands for any free port. Throws when the port is taken.
    HttpDoor(asio::io_context& context, Service service, const std::string& ip, int port);
    int port() const { return acceptor_.local_endpoint().port(); }

private:
    void accept();

    Service service_;
    asio::ip::tcp::acceptor acceptor_;
};

}  // namespace localworld
