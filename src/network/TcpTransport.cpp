#include "network/Transport.h"

#define ASIO_STANDALONE
#include <asio.hpp>

#include <array>
#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

using asio::ip::tcp;
using Event = Transport::Event;

namespace {

// Reading pauses when the messages that the main thread hasn't collected take more memory than this.
constexpr std::size_t kMostWaiting = 32 * 1024 * 1024;

/// Roughly the memory that an event takes. Each item of its data needs far more than its few letters of text.
std::size_t memoryOf(const Event& event) {
    const std::string& text = event.message.text;
    const auto items = std::ranges::count_if(text, [](char c) { return c == ',' || c == '[' || c == '{'; });
    return sizeof(Event) + text.size() + static_cast<std::size_t>(items) * sizeof(Value::Entry);
}

class NetThread {
public:
    /// Each connection holds a share, so that the thread outlives them all at the end of the program.
    static std::shared_ptr<NetThread> get() {
        static const auto one = std::make_shared<NetThread>();
        return one;
    }

    NetThread() : work_(context_.get_executor()), thread_([this] { context_.run(); }) {}
    ~NetThread() {
        context_.stop();
        thread_.join();
    }

    asio::io_context& context() { return context_; }

private:
    asio::io_context context_;
    asio::executor_work_guard<asio::io_context::executor_type> work_;
    std::thread thread_;
};

/// Runs on the net thread. Only `collect` and `heard` may be called from the main thread.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    explicit Connection(asio::io_context& context) : resolver_(context), socket_(context) {}

    void connect(const std::string& ip, int port) {
        resolver_.async_resolve(ip, std::to_string(port),
                                [self = shared_from_this()](std::error_code error, const auto& found) {
                                    if (error) return self->end(Event::Kind::Failed, error);
                                    self->connect(found);
                                });
    }

    void send(std::string bytes) {
        if (ended_) return;
        outgoing_.push_back(std::move(bytes));
        if (connected_ && outgoing_.size() == 1) write();
    }

    void close() {
        ended_ = true;
        resolver_.cancel();
        std::error_code ignored;
        socket_.close(ignored);
    }

    void goOnReading() {
        if (!std::exchange(paused_, false)) return;
        read();
    }

    std::vector<Event> collect(bool& paused) {
        std::lock_guard lock(mutex_);
        paused = waitingMemory_ > kMostWaiting;
        waitingMemory_ = 0;
        return std::exchange(waiting_, {});
    }

    std::uint64_t heard() const { return heard_; }

private:
    void connect(const tcp::resolver::results_type& places) {
        if (ended_) return;
        asio::async_connect(socket_, places, [self = shared_from_this()](std::error_code error, const tcp::endpoint&) {
            if (error) return self->end(Event::Kind::Failed, error);
            self->connected_ = true;
            self->socket_.set_option(tcp::no_delay(true), error);
            self->tell({Event::Kind::Connected, {}, {}, {}});
            self->read();
            if (!self->outgoing_.empty()) self->write();
        });
    }

    void read() {
        if (ended_) return;
        socket_.async_read_some(asio::buffer(bytes_),
                                [self = shared_from_this()](std::error_code error, std::size_t size) {
                                    if (error || self->ended_) return self->end(Event::Kind::Lost, error);
                                    self->heard_ += size;
                                    self->take({self->bytes_.data(), size});
                                });
    }

    void take(std::string_view bytes) {
        std::vector<wire::Message> whole;
        const bool sound = reader_.read(bytes, whole);
        bool full = false;
        for (wire::Message& message : whole) {
            std::optional<Value> data = Value::parse(message.text);
            full = tell({Event::Kind::Message, {}, std::move(message), std::move(data)});
        }
        if (!sound) return end(Event::Kind::Lost, std::make_error_code(std::errc::bad_message));
        paused_ = full;
        if (!paused_) read();
    }

    void write() {
        asio::async_write(socket_, asio::buffer(outgoing_.front()),
                          [self = shared_from_this()](std::error_code error, std::size_t) {
                              if (error) return self->end(Event::Kind::Lost, error);
                              self->outgoing_.pop_front();
                              if (!self->outgoing_.empty()) self->write();
                          });
    }

    /// True when enough waits for the main thread, so that reading has to pause.
    bool tell(Event event) {
        const std::size_t memory = memoryOf(event);
        std::lock_guard lock(mutex_);
        waitingMemory_ += memory;
        waiting_.push_back(std::move(event));
        return waitingMemory_ > kMostWaiting;
    }

    void end(Event::Kind kind, std::error_code error) {
        if (ended_) return;
        close();
        tell({kind, error.message(), {}, {}});
    }

    tcp::resolver resolver_;
    tcp::socket socket_;
    wire::Reader reader_;
    std::array<char, 65536> bytes_;
    std::deque<std::string> outgoing_;
    bool connected_ = false, ended_ = false, paused_ = false;

    std::atomic<std::uint64_t> heard_ = 0;
    std::mutex mutex_;
    std::vector<Event> waiting_;
    std::size_t waitingMemory_ = 0;
};

class TcpTransport : public Transport {
public:
    TcpTransport(const std::string& ip, int port) {
        asio::post(thread_->context(), [connection = connection_, ip, port] { connection->connect(ip, port); });
    }
    ~TcpTransport() override {
        asio::post(thread_->context(), [connection = connection_] { connection->close(); });
    }

    void send(std::string bytes) override {
        asio::post(thread_->context(), [connection = connection_, bytes = std::move(bytes)]() mutable {
            connection->send(std::move(bytes));
        });
    }

    std::vector<Event> collect() override {
        bool paused = false;
        std::vector<Event> events = connection_->collect(paused);
        if (paused) asio::post(thread_->context(), [connection = connection_] { connection->goOnReading(); });
        return events;
    }

    std::uint64_t heard() const override { return connection_->heard(); }

private:
    std::shared_ptr<NetThread> thread_ = NetThread::get();
    std::shared_ptr<Connection> connection_ = std::make_shared<Connection>(thread_->context());
};

}  // namespace

std::unique_ptr<Transport> connectTcp(const std::string& ip, int port) {
    return std::make_unique<TcpTransport>(ip, port);
}
