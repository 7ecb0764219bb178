#pragma once

#define ASIO_STANDALONE
#include <asio.hpp>

#include <functional>
#include <map>
#include <string>

namespace localworld {

struct HttpRequest {
    std::string method, path;                 // decoded, without the question's part
    std::map<std::string, std::string> form;  // decoded values of a POST
};

struct HttpReply {
    int status = 200;
    std::string type = "application/json", body;
};

/// Answers requests over HTTP. Everything runs on the thread that runs the context.
class HttpDoor {
public:
    using Service = std::function<HttpReply(const HttpRequest&)>;

    /// Port 0 takes any free one. Throws when the port is taken.
    HttpDoor(asio::io_context& context, Service service, const std::string& ip, int port);
    int port() const { return acceptor_.local_endpoint().port(); }

private:
    void accept();

    Service service_;
    asio::ip::tcp::acceptor acceptor_;
};

}  // namespace localworld
