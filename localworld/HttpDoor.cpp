#include "localworld/HttpDoor.h"

#include "base/Log.h"
#include "base/Text.h"

#include <charconv>

using asio::ip::tcp;

namespace localworld {

namespace {

constexpr std::size_t kLongestHead = 16 << 10;
constexpr double kLongestBody = 1 << 20;
const std::string kGoOn = "HTTP/1.1 100 Continue\r\n\r\n";
constexpr auto kLongestVisit = std::chrono::seconds(30);
constexpr std::size_t kMostVisits = 100;  // at the same time

std::string decoded(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned int byte = 0;
        if (text[i] == '+') {
            result += ' ';
        } else if (text[i] == '%' && i + 2 < text.size() &&
                   std::from_chars(&text[i + 1], &text[i] + 3, byte, 16).ptr == &text[i] + 3) {
            result += static_cast<char>(byte);
            i += 2;
        } else {
            result += text[i];
        }
    }
    return result;
}

std::map<std::string, std::string> readForm(const std::string& body) {
    std::map<std::string, std::string> form;
    for (const std::string& pair : split(body, "&"))
        if (const std::size_t equals = pair.find('='); equals != std::string::npos)
            form[decoded(pair.substr(0, equals))] = decoded(std::string_view(pair).substr(equals + 1));
    return form;
}

}  // namespace

class HttpDoor::Visit : public std::enable_shared_from_this<Visit> {
public:
    Visit(tcp::socket socket, HttpDoor& door)
        : socket_(std::move(socket)), patience_(socket_.get_executor()), door_(door) {}

    void listen() {
        patience_.expires_after(kLongestVisit);
        patience_.async_wait([self = shared_from_this()](std::error_code error) {
            if (!error) self->close();
        });
        asio::async_read_until(socket_, asio::dynamic_buffer(bytes_, kLongestHead), "\r\n\r\n",
                               [self = shared_from_this()](std::error_code error, std::size_t size) {
                                   error ? self->close() : self->readHead(size);
                               });
    }

    void close() {
        std::error_code ignored;
        patience_.cancel();
        socket_.close(ignored);
    }

    void answer() {
        if (!socket_.is_open()) return;  // he had to leave while he waited
        request_.form = readForm(bytes_.substr(0, length_));
        bytes_.erase(0, length_);
        HttpReply reply{500, "text/plain", "something went wrong"};
        try {
            reply = door_.service_(request_);
        } catch (const std::exception& failure) {
            echoError("{}: {}", request_.path, failure.what());
        }
        send(fmt::format("HTTP/1.1 {} {}\r\nContent-Type: {}\r\nContent-Length: {}\r\n\r\n{}", reply.status,
                         reply.status == 200 ? "OK" : "No", reply.type, reply.body.size(), reply.body),
             &Visit::listen);
    }

private:
    void readHead(std::size_t size) {
        const std::vector<std::string> lines = split(std::string_view(bytes_).substr(0, size), "\r\n");
        bytes_.erase(0, size);
        const std::vector<std::string> words = split(lines.front(), " ");
        if (words.size() != 3) return close();
        request_ = {words[0], decoded(split(words[1], "?").front()), {}};
        double length = 0;
        bool waits = false;  // with the body, until it is asked for
        for (const std::string& line : lines) {
            const std::size_t colon = std::min(line.find(':'), line.size());
            const std::string name = lower(line.substr(0, colon));
            if (name == "content-length") length = readNumber(line.substr(colon + 1)).value_or(-1);
            waits |= name == "expect";
        }
        if (!(length >= 0 && length <= kLongestBody)) return close();
        length_ = static_cast<std::size_t>(length);
        waits ? send(kGoOn, &Visit::readBody) : readBody();
    }

    void readBody() {
        const std::size_t missing = length_ > bytes_.size() ? length_ - bytes_.size() : 0;
        asio::async_read(socket_, asio::dynamic_buffer(bytes_), asio::transfer_exactly(missing),
                         [self = shared_from_this()](std::error_code error, std::size_t) {
                             error ? self->close() : self->door_.queueUp(self);
                         });
    }

    void send(std::string text, void (Visit::*then)()) {
        auto kept = std::make_shared<std::string>(std::move(text));
        asio::async_write(socket_, asio::buffer(*kept),
                          [self = shared_from_this(), kept, then](std::error_code error, std::size_t) {
                              error ? self->close() : (self.get()->*then)();
                          });
    }

    tcp::socket socket_;
    asio::steady_timer patience_;
    HttpDoor& door_;
    std::string bytes_;
    std::size_t length_ = 0;  // of the body
    HttpRequest request_;
};

HttpDoor::HttpDoor(asio::io_context& context, Service service, const std::string& ip, int port)
    : context_(context),
      service_(std::move(service)),
      gate_(context, ip, port, [this](tcp::socket socket) { welcome(std::move(socket)); }) {}

void HttpDoor::welcome(tcp::socket socket) {
    visits_.remove_if([](const std::weak_ptr<Visit>& visit) { return visit.expired(); });
    if (visits_.size() >= kMostVisits) {
        visits_.front().lock()->close();
        visits_.pop_front();
    }
    const auto visit = std::make_shared<Visit>(std::move(socket), *this);
    visits_.push_back(visit);
    visit->listen();
}

void HttpDoor::queueUp(std::shared_ptr<Visit> visit) {
    queue_.push_back(std::move(visit));
    if (queue_.size() == 1) answerNext();
}

/// Answers one request each time the context goes round, so that players are answered in between. Checking a password
/// takes long, and somebody may try many at once.
void HttpDoor::answerNext() {
    asio::post(context_, [this] {
        queue_.front()->answer();
        queue_.pop_front();
        if (!queue_.empty()) answerNext();
    });
}

}  // namespace localworld
