#include "localworld/TcpDoor.h"

#include <array>
#include <deque>

using asio::ip::tcp;

namespace localworld {

namespace {

constexpr auto kTick = std::chrono::milliseconds(20);
constexpr std::chrono::seconds kPatience(30), kLongestGoodbye(5);
constexpr std::size_t kMostUnread = 1 << 20;  // bytes, beside what the system keeps

/// A client. He isn't listened to while too much of what he was told waits for him, and has to leave when he reads
/// nothing for a while.
class Visitor : public std::enable_shared_from_this<Visitor> {
public:
    Visitor(tcp::socket socket, wire::Server& server, int id)
        : socket_(std::move(socket)), timer_(socket_.get_executor()), server_(server), id_(id) {}

    void welcome() {
        std::error_code ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        const std::weak_ptr<Visitor> visitor = shared_from_this();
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
                                    self->isHeard_ = self->unread_ <= kMostUnread;
                                    if (self->isHeard_) self->read();
                                });
    }

    void send(std::string bytes) {
        if (leaving_) return;
        unread_ += bytes.size();
        outgoing_.push_back(std::move(bytes));
        if (outgoing_.size() == 1) write();
    }

    void write() {
        if (!leaving_) waitFor(kPatience);
        asio::async_write(socket_, asio::buffer(outgoing_.front()),
                          [self = shared_from_this()](std::error_code error, std::size_t size) {
                              if (error) return self->leave();
                              self->unread_ -= size;
                              self->outgoing_.pop_front();
                              self->written();
                          });
    }

    void written() {
        if (!outgoing_.empty())
            write();
        else if (leaving_)
            return close();
        else
            timer_.cancel();
        if (unread_ <= kMostUnread && !std::exchange(isHeard_, true)) read();
    }

    /// Ends the connection unless he has read something by then.
    void waitFor(std::chrono::seconds time) {
        timer_.expires_after(time);
        timer_.async_wait([self = shared_from_this()](std::error_code error) {
            if (!error && self->timer_.expiry() <= std::chrono::steady_clock::now()) self->leave();
        });
    }

    /// Hangs up after everything that was sent before has gone out, if he reads it.
    void sayGoodbye() {
        leaving_ = true;
        outgoing_.empty() ? close() : waitFor(kLongestGoodbye);
    }

    void leave() {
        if (!std::exchange(leaving_, true)) server_.disconnected(id_);
        close();
    }

    void close() {
        std::error_code ignored;
        timer_.cancel();
        socket_.shutdown(tcp::socket::shutdown_both, ignored);
        socket_.close(ignored);
    }

    tcp::socket socket_;
    asio::steady_timer timer_;
    wire::Server& server_;
    const int id_;
    std::array<char, 512> bytes_;  // few requests, because everybody else waits while they are answered
    std::deque<std::string> outgoing_;
    std::size_t unread_ = 0;  // bytes of outgoing_
    bool isHeard_ = true;
    bool leaving_ = false;
};

}  // namespace

TcpDoor::TcpDoor(asio::io_context& context, wire::Server& server, const std::string& ip, int port)
    : server_(server),
      gate_(context, ip, port,
            [this](tcp::socket socket) {
                std::make_shared<Visitor>(std::move(socket), server_, ++lastClient_)->welcome();
            }),
      timer_(context) {
    tick();
}

void TcpDoor::tick() {
    server_.tick();
    timer_.expires_after(kTick);
    timer_.async_wait([this](std::error_code error) {
        if (!error) tick();
    });
}

}  // namespace localworld
