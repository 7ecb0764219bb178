#include "localworld/TcpDoor.h"

#include "base/Log.h"

#include <array>
#include <deque>

using asio::ip::tcp;

namespace localworld {

namespace {

constexpr auto kTick = std::chrono::milliseconds(20);

class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, wire::Server& server, int id) : socket_(std::move(socket)), server_(server), id_(id) {}

    void welcome() {
        std::error_code ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        std::weak_ptr<Visitor> visitor = shared_from_this();
        server_.connected(id_, {[visitor](std::string bytes) {
                                    if (auto here = visitor.lock()) here->send(std::move(bytes));
                                },
                                [visitor] {
                                    if (auto here = visitor.lock()) here->sayGoodbye();
                                }});
        read();
    }

private:
    void read() {
        socket_.async_read_some(asio::buffer(bytes_),
                                [self = shared_from_this()](std::error_code error, std::size_t size) {
                                    if (error) return self->leave();
                                    if (!self->leaving_) self->server_.received(self->id_, {self->bytes_.data(), size});
                                    self->read();
                                });
    }

    void send(std::string bytes) {
        if (leaving_) return;
        outgoing_.push_back(std::move(bytes));
        if (outgoing_.size() == 1) write();
    }

    void write() {
        asio::async_write(socket_, asio::buffer(outgoing_.front()),
                          [self = shared_from_this()](std::error_code error, std::size_t) {
                              if (error) return;  // the pending read fails too, and closes the connection
                              self->outgoing_.pop_front();
                              if (!self->outgoing_.empty()) return self->write();
                              if (self->leaving_) self->close();
                          });
    }

    /// Hangs up after everything that was sent before has gone out.
    void sayGoodbye() {
        leaving_ = true;
        if (outgoing_.empty()) close();
    }

    void leave() {
        if (!std::exchange(leaving_, true)) server_.disconnected(id_);
        close();
    }

    void close() {
        std::error_code ignored;
        socket_.shutdown(tcp::socket::shutdown_both, ignored);
        socket_.close(ignored);
    }

    tcp::socket socket_;
    wire::Server& server_;
    const int id_;
    std::array<char, 65536> bytes_;
    std::deque<std::string> outgoing_;
    bool leaving_ = false;
};

}  // namespace

TcpDoor::TcpDoor(asio::io_context& context, wire::Server& server, const std::string& ip, int port)
    : server_(server),
      acceptor_(context, {asio::ip::make_address(ip), static_cast<unsigned short>(port)}),
      timer_(context) {
    accept();
    tick();
}

void TcpDoor::accept() {
    acceptor_.async_accept([this](std::error_code error, tcp::socket socket) {
        if (error == asio::error::operation_aborted) return;
        if (error)
            echoError("somebody couldn't come in: {}", error.message());
        else
            std::make_shared<Visitor>(std::move(socket), server_, ++lastClient_)->welcome();
        accept();
    });
}

void TcpDoor::tick() {
    server_.tick();
    timer_.expires_after(kTick);
    timer_.async_wait([this](std::error_code error) {
        if (!error) tick();
    });
}

}  // namespace localworld
