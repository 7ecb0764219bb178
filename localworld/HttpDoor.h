#pragma once

#include "localworld/Gate.h"
#include "localworld/HttpRequest.h"

#include <deque>
#include <functional>
#include <list>
#include <memory>
#include <string>

namespace localworld {

/// Takes requests over HTTP and lets a service answer them, on the thread that runs the context. Nobody is waited for,
/// and when too many come at once, the first of them has to leave.
class HttpDoor {
public:
    using Service = std::function<HttpReply(const HttpRequest&)>;

    /// Port 0 stands for any free port. Throws when the port is taken.
    HttpDoor(asio::io_context& context, Service service, const std::string& ip, int port);
    int port() const { return gate_.port(); }

private:
    class Visit;
    void welcome(asio::ip::tcp::socket socket);
    void queueUp(std::shared_ptr<Visit> visit);
    void answerNext();

    asio::io_context& context_;
    Service service_;
    std::list<std::weak_ptr<Visit>> visits_;    // the oldest first
    std::deque<std::shared_ptr<Visit>> queue_;  // whose requests wait for their answers
    Gate gate_;
};

}  // namespace localworld
